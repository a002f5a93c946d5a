import QtQuick
import shell

// A small bar that fills from 0 to 1, for example up to the next level.
Rectangle {
    property real value: 0

    implicitWidth: 108
    implicitHeight: 22
    radius: height / 2
    color: Theme.hollow

    Rectangle {
        readonly property int margin: 3
        x: margin
        y: margin
        width: Math.max(height, (parent.width - 2 * margin) * Math.min(1, parent.value))
        height: parent.height - 2 * margin
        radius: height / 2
        visible: parent.value > 0
        color: Theme.turn
    }
}
