import QtQuick
import engine
import shell
import tute

// What can be declared after a won trick: king and horse of a suit, or a tute. A tap beside it closes it.
Item {
    id: choice

    required property TuteController controller
    readonly property var suits: [
        { name: "baton", number: 1, text: "TUTE_CLUBS" },
        { name: "coin", number: 2, text: "TUTE_GOLDS" },
        { name: "cup", number: 3, text: "TUTE_CUPS" },
        { name: "sword", number: 4, text: "TUTE_SWORDS" }
    ]

    visible: shade.opacity > 0

    Rectangle {
        id: shade
        anchors.fill: parent
        color: Theme.dark
        opacity: choice.controller.isDeclaring ? Theme.popupShade : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
    Control {
        objectName: "BTN_NotDeclare"
        anchors.fill: parent
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
            enabled: choice.controller.isDeclaring
            onClicked: parent.press()
        }
    }
    Panel {
        title: Texts.get("TUTE_WHAT_TO_DECLARE")
        width: 1120
        height: 570
        anchors.centerIn: parent
        visible: scale > 0
        scale: choice.controller.isDeclaring ? 1 : 0
        Behavior on scale {
            NumberAnimation {
                duration: 300
                easing.type: choice.controller.isDeclaring ? Easing.OutBack : Easing.InBack
            }
        }

        MouseArea { anchors.fill: parent }  // a tap between the buttons closes nothing
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 34
            spacing: 22
            Repeater {
                model: choice.suits
                Pressable {
                    id: suit
                    required property var modelData
                    readonly property int worth: choice.controller.offers[modelData.number - 1] ?? 0
                    objectName: "BTN_Sing_" + modelData.number
                    width: 240
                    height: 236
                    enabled: worth > 0
                    Plate {
                        anchors.fill: parent
                        radius: 36
                        lip: 8
                        line: 4
                        surface: suit.enabled ? Surfaces.quietOnPaper : Surfaces.offOnPaper
                        sink: suit.sink
                    }
                    Picture {
                        name: "suit-" + suit.modelData.name
                        size: 100
                        opacity: suit.enabled ? 1 : 0.3
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: 22
                    }
                    Label {
                        readonly property int shown: suit.worth || (suit.modelData.number === choice.controller.trumpSuit ? 40 : 20)
                        text: Texts.get(suit.modelData.text + "_" + shown)
                        size: 34
                        opacity: suit.enabled ? 1 : 0.4
                        wrapMode: Text.WordWrap
                        lineHeight: 0.95
                        x: 12
                        y: 126
                        width: parent.width - 24
                        height: 92
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                    }
                }
            }
        }
        PrimaryButton {
            objectName: "BTN_Tute"
            text: Texts.get("TUTE")
            enabled: choice.controller.mayTute
            width: 420
            height: 116
            anchors.horizontalCenter: parent.horizontalCenter
            y: 300
        }
    }
}
