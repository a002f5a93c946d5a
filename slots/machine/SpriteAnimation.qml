import QtQuick
import slots

// Pictures one after the other, each fading into the next.
Item {
    id: sprites

    required property MachineController machine
    property var frames: []
    property real fps: 24
    property int loops: 1     // 0: until somebody stops it, or it has been seen often enough
    signal finished

    property real at: 0       // how many frames have gone by
    readonly property int current: Math.min(Math.floor(at), frames.length - 1)
    readonly property int next: current + 1 < frames.length ? current + 1 : loops === 1 ? current : 0

    Repeater {
        model: sprites.frames
        MachinePicture {
            required property string modelData
            required property int index
            machine: sprites.machine
            name: modelData
            anchors.fill: parent
            z: index === sprites.current ? 0 : 1
            visible: index === sprites.current || (index === sprites.next && opacity > 0)
            opacity: index === sprites.current ? 1 : sprites.at - sprites.current
        }
    }
    NumberAnimation on at {
        from: 0
        to: sprites.frames.length
        duration: 1000 * sprites.frames.length / Math.max(1, sprites.fps)
        loops: sprites.loops || 20
        running: sprites.frames.length > 0
        onFinished: sprites.finished()
    }
}
