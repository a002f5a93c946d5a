import QtQuick
import engine
import shell
import slots

// A symbol that wins or slides: it stands before the others, in its line's colour, and breathes.
SymbolEffect {
    id: effect

    property point slideTo: Qt.point(x, y)
    property real slideSeconds: 0

    readonly property real cell: Math.min(width, height / Math.max(1, pictures.length))
    readonly property var look: machine.look

    opacity: strength

    Plate {
        visible: effect.line >= 0
        anchors.fill: parent
        anchors.margins: 3
        radius: 0.13 * effect.cell
        line: 0.038 * effect.cell
        surface: Surface {
            light: Qt.lighter((effect.machine.isFree ? effect.look.freeStrip : effect.look.strip)[1], 1.1)
            dark: effect.look.light
            rim: LineColors.of(effect.line)
        }
    }
    Picture {
        visible: effect.line >= 0
        name: "glow"
        anchors.fill: parent
        anchors.margins: 12
        fillMode: Image.Stretch
    }
    Item {
        id: symbol
        anchors.fill: parent

        Repeater {
            model: effect.frames.length ? [] : effect.pictures
            MachinePicture {
                required property string modelData
                required property int index
                readonly property bool isPart: effect.pictures.length > 1
                machine: effect.machine
                name: modelData
                width: 0.95 * effect.cell
                height: isPart ? Math.ceil(effect.height / effect.pictures.length) : width
                fillMode: isPart ? Image.Stretch : Image.PreserveAspectFit
                x: (effect.width - width) / 2
                y: isPart ? index * effect.height / effect.pictures.length : (effect.height - height) / 2
            }
        }
        SpriteAnimation {
            machine: effect.machine
            frames: effect.frames
            fps: effect.fps
            loops: effect.loops
            width: 0.95 * effect.cell
            height: width
            anchors.centerIn: parent
        }
        scale: 1.04 + 0.04 * breath.wave
    }
    Sway {
        id: breath
        duration: 900
        running: effect.slideSeconds === 0
    }
    ParallelAnimation {
        running: effect.slideSeconds > 0
        NumberAnimation {
            target: effect
            property: "x"
            to: effect.slideTo.x
            duration: 1000 * effect.slideSeconds
            easing.type: Easing.OutQuad
        }
        NumberAnimation {
            target: effect
            property: "y"
            to: effect.slideTo.y
            duration: 1000 * effect.slideSeconds
            easing.type: Easing.OutQuad
        }
    }
}
