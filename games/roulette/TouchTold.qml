import QtQuick
import shell
import roulette

// For developers: Ctrl+Q shows what the board makes of a touch.
Item {
    id: told

    required property RouletteTableController controller
    property bool isOn: false

    anchors.fill: parent
    Shortcut {
        sequence: "Ctrl+Q"
        onActivated: told.isOn = !told.isOn
    }
    Rectangle {
        visible: told.isOn
        width: parent.width
        height: 170
        anchors.bottom: parent.bottom
        color: "white"
        Label {
            text: told.controller.touchTold
            size: Theme.least
            color: "black"
            wrapMode: Text.Wrap
            x: 20
            y: 10
            width: parent.width - 40
        }
    }
}
