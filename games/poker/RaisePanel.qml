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
    onBack: outside.press()

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.5
    }
    Pressable {
        id: outside
        objectName: "BTN_CloseRaise"
        anchors.fill: parent
    }
    Item {  // over the buttons, however wide the window is
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Repeater {
            model: panel.controller.hand
            PlayingCard {
                required property string modelData
                required property int index
                face: modelData
                width: 200
                x: 762 + 196 * index
                y: 902 - height / 2
                rotation: index ? 5 : -5
                lit: true
            }
        }
        Panel {
            id: board
            paper: false
            x: 1202
            y: 510
            width: 690
            height: 540
            MouseArea { anchors.fill: parent }

            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 10
                spacing: 18
                Picture {
                    name: "chips"
                    size: 100
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(panel.controller.amount)
                    size: 76
                    raised: true
                    color: Theme.chips
                    width: Math.min(implicitWidth, 500)
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            IconButton {
                objectName: "BTN_Less"
                icon: "minus"
                lineIcon: true
                enabled: panel.controller.amount > panel.controller.least
                x: 28
                y: 120
            }
            IconButton {
                objectName: "BTN_More"
                icon: "plus"
                lineIcon: true
                enabled: panel.controller.amount < panel.controller.most
                x: 566
                y: 120
            }
            Flat {
                id: bar
                x: 150
                y: 148
                width: 390
                height: 40
                color: Theme.hollow
                line: 3
                Flat {
                    x: 7
                    y: 7
                    width: knob.x + 40
                    height: 26
                    color: Theme.gold
                    line: 0
                }
                Picture {
                    id: knob
                    name: "chip-gold"
                    size: 100
                    x: panel.controller.part * (bar.width - 60) - 20
                    y: -32
                }
                MouseArea {
                    objectName: "SLD_Raise"
                    anchors.fill: parent
                    anchors.topMargin: -36
                    anchors.bottomMargin: -20
                    onPressed: mouse => panel.controller.slide((mouse.x - 30) / (bar.width - 60))
                    onPositionChanged: mouse => panel.controller.slide((mouse.x - 30) / (bar.width - 60))
                }
            }
            Label {
                text: Texts.shortAmount(panel.controller.least)
                size: 26
                strong: false
                color: Theme.mist
                x: 152
                y: 218
            }
            Label {
                text: Texts.shortAmount(panel.controller.most)
                size: 26
                strong: false
                color: Theme.mist
                x: 538 - width
                y: 218
            }
            Row {
                x: 28
                y: 256
                spacing: 16
                Repeater {
                    model: [["BTN_Half", "POKER_HALF_POT"], ["BTN_Pot", "POKER_POT"], ["BTN_AllIn", "POKER_ALL_IN"]]
                    GameButton {
                        required property var modelData
                        required property int index
                        objectName: modelData[0]
                        text: Texts.get(modelData[1])
                        rank: index === panel.controller.usual ? "secondary" : "quiet"
                        size: 34
                        width: 200
                        height: 96
                    }
                }
            }
            QuietButton {
                objectName: "BTN_NoRaise"
                text: Texts.get("POKER_BACK")
                x: 28
                y: 382
                width: 200
                height: 116
            }
            PrimaryButton {
                objectName: "BTN_Confirm"
                text: Texts.get(panel.controller.isBet ? "POKER_BET" : "POKER_RAISE")
                size: 44
                x: 244
                y: 382
                width: 418
                height: 116
            }
        }
    }
}
