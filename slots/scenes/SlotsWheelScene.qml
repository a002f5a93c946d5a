import QtQuick
import engine
import shell
import portal
import slots

// The wheel that a machine's symbols open, in the machine's world by night, with its host beside it; or the missions'.
Scene {
    SlotsWheelController { id: wheel }
    Showeable {
        controller: wheel

        Backdrop {
            visible: !wheel.world
            calm: 0.4
        }
        Image {
            source: wheel.world
            visible: wheel.world
            anchors.fill: parent
            fillMode: Image.PreserveAspectCrop
            Rectangle {
                anchors.fill: parent
                color: Theme.night
                opacity: 0.3
            }
        }
        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Picture {
                name: "sunburst"
                size: 1500
                x: -170
                y: -196
            }
            PrizeWheel {
                visible: !wheel.isStrip
                wheel: wheel
                x: 130
                y: 104
            }
            PrizeStrip {
                visible: wheel.isStrip
                wheel: wheel
                x: 270
                y: 104
            }
            Picture {
                name: "glow"
                size: 620
                x: 1170
                y: -70
            }
            Image {
                visible: wheel.host
                source: wheel.host
                fillMode: Image.PreserveAspectFit
                width: 332
                height: 420
                x: 1314
                y: 24
            }
            Picture {
                visible: !wheel.host
                name: "gift"
                size: 320
                x: 1320
                y: 80
            }
            CandyText {
                text: Texts.get(wheel.won < 0 ? "SLOTS_WHEEL" : "WHEEL_WON")
                size: 132
                x: 1060
                y: 432
                width: 840
                height: 206
            }
            Flat {
                visible: wheel.won < 0
                x: 1130
                y: 640
                width: 700
                height: 132
                radius: 44
                line: 0
                color: Qt.alpha(Theme.night, 0.7)
                Label {
                    text: Texts.get(wheel.note)
                    size: 38
                    strong: false
                    color: Theme.cream
                    x: 30
                    width: parent.width - 60
                    height: parent.height
                    wrapMode: Text.WordWrap
                    fontSizeMode: Text.Fit
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                }
            }
            CandyText {
                visible: wheel.won >= 0 && wheel.areSpins
                text: Texts.get("SLOTS_SPINS", Number(wheel.prize))
                size: 110
                x: 1060
                y: 680
                width: 840
                height: 170
            }
            PrizeAmount {
                visible: wheel.won >= 0 && !wheel.areSpins
                text: wheel.prize
                x: 1480 - width / 2
                y: 690
            }
            PrimaryButton {
                objectName: "BTN_Spin"
                text: Texts.get("SLOTS_SPIN")
                visible: wheel.canSpin
                size: 56
                width: 480
                height: 136
                x: 1240
                y: 828
            }
            PrizeConfetti {
                thrown: wheel.won >= 0
                x: 580
                y: 554
            }
        }
        FlyingChips {
            flying: wheel.isCollecting
            from: Qt.point(parent.width / 2 + 520, parent.height / 2 + 200)
        }
    }
}
