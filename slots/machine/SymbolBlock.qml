import QtQuick
import shell
import slots

// Cells that are alike have become one large symbol: it grows, stays, and shrinks again.
SymbolEffect {
    id: effect
    objectName: "Block"

    property string picture
    property real zoom: 0.1  // seconds

    Item {
        id: block
        anchors.fill: parent
        scale: 1 / 3

        Plate {
            anchors.fill: parent
            anchors.margins: 3
            radius: 48
            line: 12
            surface: Surface {
                light: Qt.lighter((effect.machine.isFree ? effect.machine.look.freeStrip : effect.machine.look.strip)[1], 1.15)
                dark: effect.machine.look.light
                rim: Theme.gold
            }
        }
        Picture {
            name: "glow"
            anchors.fill: parent
            anchors.margins: 30
            fillMode: Image.Stretch
        }
        MachinePicture {
            machine: effect.machine
            name: effect.picture
            anchors.fill: parent
            anchors.margins: 36
        }
    }
    SequentialAnimation {
        running: true
        NumberAnimation {
            target: block
            property: "scale"
            to: 1
            duration: 1000 * effect.zoom
        }
        PauseAnimation { duration: Math.max(0, 1000 * (effect.seconds - 2 * effect.zoom)) }
        NumberAnimation {
            target: block
            property: "scale"
            to: effect.seconds > 0 ? 1 / 3 : 1
            duration: 1000 * effect.zoom
        }
    }
}
