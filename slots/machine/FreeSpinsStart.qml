import QtQuick
import shell
import slots

// A series of free spins is about to begin, or to go on after a while: how many, at which bet, and the button that starts
// them.
MachineScreen {
    id: start

    property int count: 0
    property real stake: 0
    property string found        // what a symbol has turned into, if the player hasn't seen it yet
    property string hidden       // what it stands for
    property bool isResumed: false

    FreeSpinsNumber {
        machine: start.machine
        text: start.count
        title: MachineTexts.freeSpins(start.machine.gameId, start.count)
    }
    Flat {
        x: 960 - width / 2
        y: 702
        width: Math.min(1480, note.implicitWidth + 80)
        height: 76
        line: 0
        color: Qt.alpha(Theme.night, 0.82)
        Label {
            id: note
            text: Texts.get(start.isResumed ? "SLOTS_FREE_RESUMED" : "SLOTS_FREE_NOTE", Texts.amount(start.stake), start.count)
            size: 38
            strong: false
            color: Theme.cream
            width: Math.min(implicitWidth, 1420)
            anchors.centerIn: parent
        }
    }
    SymbolReplaced {
        visible: start.found
        machine: start.machine
        found: start.found
        hidden: start.hidden
        y: 972
    }
    PrimaryButton {
        objectName: "BTN_Start" + start.machine.tag
        text: MachineTexts.get(start.machine.gameId, "MachineName_FreeSpins_Left_OKButton")
        size: 56
        width: 520
        height: 136
        x: 700
        y: 820
    }
}
