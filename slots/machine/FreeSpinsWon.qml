import QtQuick
import shell
import slots

// Free spins have been won: how many.
MachineScreen {
    id: won

    property int count: 0
    property string found
    property string hidden
    property int reel: 0

    FreeSpinsNumber {
        machine: won.machine
        text: won.count
        title: MachineTexts.freeSpins(won.machine.gameId, won.count)
    }
}
