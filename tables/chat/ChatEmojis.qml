import QtQuick
import shell

// Faces and signs to add to the line; it grows above the field.
Item {
    id: panel

    property var emojis: []  // name, letter
    property bool isOpen: false
    signal picked(letter: string)

    width: 428
    height: 356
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
        columns: 5
        Repeater {
            model: panel.emojis
            Touchable {
                id: cell
                required property var modelData
                objectName: "BTN_Chat_" + modelData.name
                width: (panel.width - 28) / 5
                height: 82
                onClicked: panel.picked(modelData.letter)
                Picture {
                    name: cell.modelData.name
                    size: 62
                    anchors.centerIn: parent
                    scale: cell.down ? 0.86 : 1
                }
                FocusRing {
                    control: cell
                    radius: 26
                }
            }
        }
    }
}
