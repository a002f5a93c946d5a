import QtQuick
import engine
import shell
import slots

// The lines' numbers in two columns beside the reels. While one is touched, its line is seen alone.
Control {
    id: numbers

    required property MachineController machine

    readonly property var columns: machine.look.lineButtonsOrder
    readonly property int most: Math.max(...columns.map(column => column.length), 1)

    // The middle of a number.
    function place(line: int): point {
        const right = columns[1]?.includes(line) ?? false;
        const row = columns[right ? 1 : 0]?.indexOf(line) ?? 0;
        return Qt.point(right ? 1367 : 41, (row + 0.5) * height / most);
    }

    objectName: "Lines" + machine.tag
    width: 1408
    height: 694

    Repeater {
        model: [...numbers.columns[0], ...numbers.columns[1]]
        Item {
            id: number
            required property int modelData
            readonly property bool current: numbers.machine.shownLines.includes(modelData)
            readonly property point middle: numbers.place(modelData)
            width: 62
            height: 62
            x: middle.x - width / 2
            y: middle.y - height / 2

            Picture {
                visible: number.current
                name: "glow"
                size: 150
                anchors.centerIn: parent
            }
            Plate {
                anchors.fill: parent
                anchors.margins: number.current ? -7 : 0
                radius: height / 2
                lip: 5
                line: number.current ? 5 : 3
                surface: Surface {
                    readonly property color own: LineColors.of(number.modelData)
                    light: Qt.lighter(own, 1.2)
                    dark: own
                    rim: number.current ? "white" : Qt.lighter(own, 1.45)
                    edge: Qt.darker(own, 2.4)
                }
            }
            Label {
                text: number.modelData
                size: number.current ? 40 : 32
                color: Theme.ink
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -2
            }
            MouseArea {
                anchors.fill: parent
                hoverEnabled: true
                cursorShape: Qt.PointingHandCursor
                onEntered: numbers.select(number.modelData)
                onExited: numbers.select(0)
                onPressed: numbers.select(number.modelData)
            }
        }
    }
}
