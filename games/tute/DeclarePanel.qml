import QtQuick
import engine
import shell
import tute

// What can be declared after a won trick: king and horse of a suit, or a tute.
CloseArea {
    id: choice

    required property TuteController controller
    readonly property var suits: [
        { name: "coin", number: 2 },
        { name: "cup", number: 3 },
        { name: "sword", number: 4 },
        { name: "baton", number: 1 }
    ]
    readonly property int most: Math.max(...suits.map(suit => controller.offers[suit.number - 1] ?? 0))

    objectName: "BTN_NotDeclare"
    open: controller.isDeclaring
    visible: shade.opacity > 0

    Rectangle {
        id: shade
        anchors.fill: parent
        color: Theme.dark
        opacity: choice.controller.isDeclaring ? 0.55 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
    Panel {
        paper: false
        title: Texts.get("TUTE_WHAT_TO_DECLARE")
        width: 1360
        height: 650
        x: (parent.width - width) / 2
        y: 130 + (parent.height - 1080) / 2
        visible: scale > 0
        scale: choice.controller.isDeclaring ? 1 : 0
        Behavior on scale {
            NumberAnimation {
                duration: 300
                easing.type: choice.controller.isDeclaring ? Easing.OutBack : Easing.InBack
            }
        }

        MouseArea { anchors.fill: parent }  // a tap between the buttons closes nothing
        CloseButton {
            objectName: "BTN_CloseDeclare"
            x: parent.width - 70
            y: -120 - 26
            onClicked: choice.press()
        }
        Row {
            x: 36
            y: 30
            spacing: 20
            Repeater {
                model: choice.suits
                Item {
                    id: pair
                    required property var modelData
                    readonly property int worth: choice.controller.offers[modelData.number - 1] ?? 0
                    readonly property bool isAble: worth > 0
                    width: 307
                    height: 344
                    Plate {
                        anchors.fill: parent
                        radius: 34
                        line: pair.isAble ? 5 : 3
                        surface: Surface {
                            light: pair.isAble ? "#2FA97C" : "#1E3F8A"
                            dark: pair.isAble ? "#12654F" : "#132C66"
                            rim: pair.isAble ? Theme.gold : Theme.line
                        }
                    }
                    Repeater {
                        model: ["11", "12"]
                        PlayingCard {
                            required property string modelData
                            required property int index
                            rank: modelData
                            suit: pair.modelData.name
                            width: 122
                            x: index ? 146 : 36
                            y: 25
                            rotation: index ? 6 : -7
                            tint: pair.isAble ? "white" : Theme.dimmed
                        }
                    }
                    GameButton {
                        objectName: "BTN_Sing_" + pair.modelData.number
                        text: pair.worth || (pair.modelData.number === choice.controller.trumpSuit ? 40 : 20)
                        rank: pair.worth === choice.most && !choice.controller.mayTute ? "primary" : "secondary"
                        enabled: pair.isAble
                        size: 52
                        x: 22
                        y: 220
                        width: 263
                    }
                }
            }
        }
        GameButton {
            objectName: "BTN_Tute"
            text: Texts.get("TUTE")
            rank: choice.controller.mayTute ? "primary" : "quiet"
            enabled: choice.controller.mayTute
            size: 44
            x: 360
            y: 400
            width: 640
        }
    }
}
