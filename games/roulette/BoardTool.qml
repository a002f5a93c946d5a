import QtQuick
import shell

// A tool beside the board; one that stays on has a golden edge.
IconButton {
    id: tool

    property bool on: false

    Flat {
        visible: tool.on
        anchors.fill: parent
        anchors.bottomMargin: 6
        radius: Theme.buttonRadius
        color: Qt.alpha(Theme.gold, 0.18)
        line: 6
        borderColor: Theme.gold
    }
}
