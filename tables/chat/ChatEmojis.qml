import QtQuick
import shell

// Faces and signs to add to the line; it grows above the field.
Item {
    id: panel

    property var emojis: []  // name, letter
    property bool isOpen: false
    signal picked(letter: string)

    readonly property int cell: 70

    width: 428
    height: 7 * cell + 28
    visible: scale > 0
    scale: isOpen ? 1 : 0
    transformOrigin: Item.BottomRight
    Behavior on scale {
        NumberAnimation {
            duration: 300
            easing.type: Easing.OutQuart
        }
    }

    Shadow { drop: 8 }
    Flat {
        anchors.fill: parent
        radius: 30
        color: Theme.cream
        line: 0
    }
    Picture {
        name: "bubble-tail-down"
        width: 40
        height: 28
        x: parent.width - 68
        y: parent.height - 4
    }
    MouseArea { anchors.fill: parent }
    Grid {
        anchors.centerIn: parent
        columns: 6
        Repeater {
            model: panel.emojis
            Touchable {
                id: one
                required property var modelData
                objectName: "BTN_Chat_" + modelData.name
                width: (panel.width - 28) / 6
                height: panel.cell
                onClicked: panel.picked(modelData.letter)
                Picture {
                    name: one.modelData.name
                    size: 54
                    anchors.centerIn: parent
                    scale: one.down ? 0.86 : 1
                }
                FocusRing {
                    control: one
                    radius: 26
                }
            }
        }
    }
}
