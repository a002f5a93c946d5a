import QtQuick
import shell
import slots

// One reel behind its window. It shows one symbol more than is seen, above the others.
Item {
    id: strip

    required property MachineController machine
    required property ReelView reel
    property real cell: 234  // its height

    readonly property var colors: machine.isFree ? machine.look.freeStrip : machine.look.strip
    readonly property real symbol: 0.95 * Math.min(width, cell)

    height: reel.rows * cell
    y: reel.lower * cell
    clip: true

    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: strip.colors[0] }
            GradientStop { position: 0.22; color: strip.colors[1] }
            GradientStop { position: 0.78; color: strip.colors[1] }
            GradientStop { position: 1; color: strip.colors[2] }
        }
    }
    Plate {
        visible: strip.reel.filled
        anchors.fill: parent
        anchors.margins: 4
        radius: 34
        line: 9
        surface: Surface {
            light: strip.machine.look.light
            dark: Qt.darker(strip.machine.look.light, 1.5)
            rim: Theme.gold
        }
    }
    Repeater {
        model: strip.reel.rows + 1
        MachinePicture {
            required property int index
            readonly property string picture: strip.reel.cells[index] ?? ""
            readonly property bool isPart: strip.machine.look.parts.includes(picture)  // of a symbol over several cells
            machine: strip.machine
            name: picture
            width: strip.symbol
            height: isPart ? strip.cell : strip.symbol
            fillMode: isPart ? Image.Stretch : Image.PreserveAspectFit
            x: (strip.width - width) / 2
            y: (index - 1 + strip.reel.sunk) * strip.cell + (strip.cell - height) / 2 - (strip.reel.above[index - 1] ?? 0)
        }
    }
    Repeater {  // the drum's shade
        model: 2
        Rectangle {
            required property int index
            y: index ? strip.height - height : 0
            width: strip.width
            height: 34
            rotation: 180 * index
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.alpha(Theme.dark, 0.5) }
                GradientStop { position: 1; color: "transparent" }
            }
        }
    }
}
