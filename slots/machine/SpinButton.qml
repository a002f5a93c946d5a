import QtQuick
import engine
import shell
import slots

// The large button: spin; while the reels turn, stop; held down, it spins on and on and counts how many times. In a
// series it counts what is left.
Pressable {
    id: button

    required property MachineController machine

    readonly property int count: machine.isFree ? machine.freeSpins : machine.isAuto ? machine.autoCount : 0
    readonly property bool stops: machine.isTurning || machine.isAuto

    objectName: "SpinButton" + machine.tag
    width: 256
    height: 256

    LongPressButtonController {
        objectName: "BTN_Auto" + button.machine.tag
        seconds: 0.6
    }
    TouchKey {
        key: Qt.Key_Space
        enabled: !button.machine.isFree
        onTouched: button.clicked()
    }
    Picture {
        name: "glow"
        size: 390
        opacity: 0.6
        anchors.centerIn: parent
    }
    Picture {
        name: "spin-ring"
        size: 272
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 6
    }
    Plate {
        id: face
        anchors.fill: parent
        anchors.margins: 24
        radius: height / 2
        lip: 14
        line: 5
        sink: 2 * button.sink
        surface: !button.enabled ? Surfaces.off : button.stops || button.machine.canPay ? Surfaces.primary : Surfaces.secondary
    }
    Picture {
        name: "spin-shine"
        width: 168
        height: 84
        x: 44
        y: 31 + face.sink
    }
    Icon {
        visible: button.count === 0
        name: button.stops ? "stop" : "arrows-clockwise"
        line: !button.stops
        size: 104
        color: face.surface.text
        anchors.horizontalCenter: parent.horizontalCenter
        y: 44 + face.sink
    }
    Label {
        visible: button.count > 0
        text: button.count
        size: 92
        color: face.surface.text
        x: 44
        width: 168
        y: 42 + face.sink
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Texts.get(button.stops ? "SLOTS_STOP" : button.machine.isInDoubt ? "SLOTS_AGAIN" : "SLOTS_SPIN")
        size: 38
        color: face.surface.text
        x: 46
        y: 146 + face.sink
        width: 164
        horizontalAlignment: Text.AlignHCenter
    }
}
