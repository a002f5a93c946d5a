import QtQuick
import shell
import bingo

// The numbers from 1 to 90, one column for each colour of the balls. Called ones are lit, the last one in gold.
Item {
    id: board

    property var balls: []  // in their order

    readonly property int last: balls[balls.length - 1] ?? 0
    readonly property var hues: ["#F04A5E", "#F5A623", "#27B872", "#2F8BEF", "#9A5BEA", "#1FB6C4"]
    readonly property real cellWidth: (width - 14) / 6
    readonly property real cellHeight: (height - 18) / 15

    width: 272
    height: 800

    Plate {
        anchors.fill: parent
        radius: 30
        lip: 6
        line: Theme.rim
        surface: Surface {
            light: "#1B3679"
            dark: "#0E1F4A"
            rim: Theme.line
            edge: Theme.hollow
        }
    }
    Repeater {
        model: 90
        Item {
            id: cell
            required property int index
            readonly property bool isCalled: board.balls.includes(index + 1)
            readonly property bool isLast: index + 1 === board.last
            x: 7 + Math.floor(index / 15) * board.cellWidth
            y: 7 + index % 15 * board.cellHeight
            width: board.cellWidth
            height: board.cellHeight
            Loader {
                active: cell.isCalled
                anchors.fill: parent
                anchors.margins: cell.isLast ? -1 : 2
                sourceComponent: Flat {
                    radius: 13
                    color: cell.isLast ? Theme.gold : board.hues[Math.floor(cell.index / 15)]
                    line: cell.isLast ? 3 : 0
                    borderColor: "#FFF7DC"
                }
            }
            Label {
                text: cell.index + 1
                size: 28
                fontSizeMode: Text.FixedSize
                color: cell.isLast ? Theme.ink : cell.isCalled ? "white" : "#6E8BCB"
                anchors.centerIn: parent
            }
        }
    }
}
