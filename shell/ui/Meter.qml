import QtQuick
import shell

// A small bar that fills from 0 to 1, for example up to the next level.
Flat {
    property real value: 0

    implicitWidth: 108
    implicitHeight: 22
    color: Theme.hollow

    Flat {
        readonly property int margin: 3
        x: margin
        y: margin
        width: Math.max(height, (parent.width - 2 * margin) * Math.min(1, parent.value))
        height: parent.height - 2 * margin
        visible: parent.value > 0
        color: Theme.turn
    }
}
