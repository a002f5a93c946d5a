import QtQuick
import shell

// One line as a small grid.
Item {
    id: grid

    property int line: 1
    property var rows: []     // on each reel, from 0
    property var heights: []  // of the reels, in cells

    readonly property int most: Math.max(...heights)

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
        model: grid.heights
        Column {
            id: reel
            required property int index
            required property int modelData
            x: 11 + index * 172 / grid.heights.length
            y: 60 + (grid.most - modelData) / 2 * 139.5 / grid.most
            spacing: 3.5
            Repeater {
                model: reel.modelData
                Flat {
                    required property int index
                    readonly property bool on: grid.rows[reel.index] === index
                    width: 172 / grid.heights.length - 4.4
                    height: 139.5 / grid.most - 3.5
                    radius: 8
                    line: 0
                    color: on ? LineColors.of(grid.line) : Qt.alpha("white", 0.16)
                }
            }
        }
    }
}
