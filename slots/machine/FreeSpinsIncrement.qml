import QtQuick
import shell
import slots

// More free spins, in the middle of a series.
MachineScreen {
    id: more

    property int count: 0

    shade: 0.4
    CandyText {
        text: "+" + more.count
        size: 360
        x: 460
        y: 170
        width: 1000
        height: 440
        scale: 0.3
        NumberAnimation on scale {
            to: 1
            duration: 450
            easing.type: Easing.OutBack
        }
    }
    CandyText {
        text: MachineTexts.freeSpins(more.machine.gameId, more.count)
        size: 130
        x: 260
        y: 560
        width: 1400
        height: 200
        light: "#FFFFFF"
        dark: "#E4CCFF"
        edge: "#3E1288"
    }
}
