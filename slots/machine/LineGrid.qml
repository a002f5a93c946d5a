import QtQuick
import shell

// One line as a small grid.
Item {
    id: grid

    property int line: 1
    property var rows: []    // on each reel, from 0
    property int high: 3     // rows that there are

    width: 190
    height: 232

    Label {
        text: grid.line
        size: 36
        color: LineColors.of(grid.line)
        raised: true
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {
        y: 50
        width: 190
        height: 158
        radius: 18
        line: 3
        borderColor: Qt.alpha(LineColors.of(grid.line), 0.7)
        color: Qt.alpha(Theme.dark, 0.55)
    }
    Repeater {
        model: grid.rows.length * grid.high
        Flat {
            required property int index
            readonly property int column: index % grid.rows.length
            readonly property int row: Math.floor(index / grid.rows.length)
            readonly property bool on: grid.rows[column] === row
            x: 11 + column * 172 / grid.rows.length
            y: 60 + row * 139.5 / grid.high
            width: 172 / grid.rows.length - 4.4
            height: 139.5 / grid.high - 3.5
            radius: 8
            line: 0
            color: on ? LineColors.of(grid.line) : Qt.alpha("white", 0.16)
        }
    }
}
