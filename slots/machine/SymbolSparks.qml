import QtQuick
import shell
import slots

// What was collected flies to its counter above the reels.
SymbolEffect {
    id: effect

    property string picture
    property string jackpot

    readonly property int plate: Math.max(0, machine.jackpots.findIndex(each => each.name === jackpot))
    readonly property real plateWidth: 1236 / Math.max(1, machine.jackpots.length)
    property real part: 0
    readonly property real fromX: width / 2
    readonly property real fromY: height / 2
    readonly property real toX: (plate + 0.5) * plateWidth - x
    readonly property real toY: -34 - y

    Repeater {
        model: 3
        MachinePicture {
            required property int index
            readonly property real at: Math.max(0, Math.min(1, effect.part * 1.4 - 0.2 * index))
            machine: effect.machine
            name: effect.picture
            width: 120 - 26 * index
            height: width
            opacity: at > 0 && at < 1 ? 1 - 0.25 * index : 0
            x: effect.fromX + (effect.toX - effect.fromX) * at - width / 2
            y: effect.fromY + (effect.toY - effect.fromY) * at * at - width / 2
        }
    }
    NumberAnimation on part {
        to: 1
        duration: 800
        easing.type: Easing.InOutQuad
    }
}
