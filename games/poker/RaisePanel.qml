import QtQuick
import engine
import shell
import poker

// How much to bet or raise: a slider from the least to all in, and three amounts at a press. My cards stay in sight.
KeyFence {
    id: panel

    required property PokerController controller

    anchors.fill: parent
    closed: controller.isRaising
    onBack: aside.press()

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.5
    }
    Pressable {
        id: aside
        objectName: "BTN_CloseRaise"
        anchors.fill: parent
    }
    Item {  // over the buttons, however wide the window is
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Plate {
            id: board
            width: 640
            height: 508
            radius: 44
            lip: 8
            line: Theme.rim
            anchors.right: parent.right
            anchors.rightMargin: 36
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 30
            surface: Surface {
                light: "#2C52A8"
                dark: "#17326F"
                rim: Theme.line
                edge: Theme.hollow
            }
            MouseArea { anchors.fill: parent }

            Row {
                spacing: 14
                y: 28
                anchors.horizontalCenter: parent.horizontalCenter
                Picture {
                    name: "chips"
                    size: 72
                }
                Label {
                    text: Texts.shortAmount(panel.controller.amount)
                    size: 60
                    color: Theme.chips
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            Item {
                id: slider
                x: 60
                y: 126
                width: parent.width - 120
                height: 72
                Flat {
                    y: 24
                    width: parent.width
                    height: 24
                    color: Theme.hollow
                    Flat {
                        width: Math.max(height, knob.x + 36)
                        height: 24
                        color: Theme.turn
                        line: 0
                    }
                }
                Picture {
                    id: knob
                    name: "blank-gold"
                    size: 72
                    x: panel.controller.part * (slider.width - 72)
                }
                MouseArea {
                    objectName: "SLD_Raise"
                    anchors.fill: parent
                    anchors.margins: -16
                    onPressed: mouse => panel.controller.slide((mouse.x - 52) / (slider.width - 72))
                    onPositionChanged: mouse => panel.controller.slide((mouse.x - 52) / (slider.width - 72))
                }
            }
            Row {
                spacing: 18
                x: 36
                y: 232
                QuietButton {
                    objectName: "BTN_Half"
                    text: Texts.get("POKER_HALF_POT")
                    size: 34
                    width: 177
                }
                QuietButton {
                    objectName: "BTN_Pot"
                    text: Texts.get("POKER_POT")
                    size: 34
                    width: 177
                }
                QuietButton {
                    objectName: "BTN_AllIn"
                    text: Texts.get("POKER_ALL_IN")
                    size: 34
                    width: 177
                }
            }
            PrimaryButton {
                objectName: "BTN_Confirm"
                text: Texts.get(panel.controller.isBet ? "POKER_BET" : "POKER_RAISE")
                x: 36
                y: 362
                width: parent.width - 72
            }
        }
    }
}
