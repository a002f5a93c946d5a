import QtQuick
import engine
import shell
import portal
import videobingo

// The bonus bar is full: the portal's wheel on the machine's stage, with what lies in the bar at stake.
Scene {
    VideoBingoWheelController { id: wheel }
    Showeable {
        id: page

        readonly property bool hasWon: wheel.won >= 0

        controller: wheel

        Image {
            anchors.fill: parent
            source: Pictures.named("backdrop-disco")
            fillMode: Image.PreserveAspectCrop
        }
        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Sunburst {
                lit: page.hasWon
                size: 1300
                anchors.centerIn: face
            }
            PrizeWheel {
                id: face
                wheel: wheel
                x: 130
                y: 104
            }
            Column {
                x: 1066
                y: 56
                width: 760
                spacing: 26
                Picture {
                    name: "deejay"
                    width: 470
                    height: 426
                    anchors.horizontalCenter: parent.horizontalCenter
                }
                Title {
                    text: wheel.title
                    size: Theme.hero
                    width: parent.width
                }
                Label {
                    text: page.hasWon ? Texts.get("VIDEOBINGO_WHEEL_WON") : wheel.subtitle
                    size: 38
                    strong: false
                    raised: true
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 18
                    Picture {
                        name: "chip-gold"
                        size: 92
                    }
                    Label {
                        text: Texts.amount(wheel.sum)
                        size: Theme.hero
                        color: Theme.chips
                        raised: true
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
                PrimaryButton {
                    objectName: "BTN_Spin"
                    text: Texts.get("WHEEL_SPIN")
                    visible: wheel.canSpin
                    size: 52
                    width: 480
                    height: 132
                    anchors.horizontalCenter: parent.horizontalCenter
                }
            }
            PrizeConfetti {
                thrown: page.hasWon
                x: face.x + face.width / 2
                y: face.y + face.height / 2
            }
        }
    }
}
