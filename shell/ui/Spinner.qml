import QtQuick
import shell

// Something is on its way.
Ring {
    id: spinner

    property int size: 56

    width: size
    height: size
    thickness: size * 0.14
    value: 0.3

    // It turns by being drawn anew: turned as an item, its edges would fray.
    NumberAnimation on start {
        running: spinner.visible
        from: 0
        to: 1
        duration: Theme.turnaround
        loops: Animation.Infinite
    }
}
