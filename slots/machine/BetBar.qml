import QtQuick
import shell
import portal
import tables
import slots

// The bet panel: what stands on a spin and what it has won. In free spins it shows what they bring.
Item {
    id: bar

    required property MachineController machine

    readonly property bool isFree: machine.isFree
    readonly property string tag: machine.tag

    height: 156

    Row {
        visible: !bar.isFree
        x: 28
        y: 26
        spacing: 18
        IconButton {
            objectName: "BTN_Paytable" + bar.tag
            icon: "info"
            enabled: !bar.machine.isPlaying && !bar.machine.isGuided
            anchors.verticalCenter: parent.verticalCenter
        }
        BetToggle {
            objectName: "BTN_Turbo" + bar.tag
            icon: "lightning"
            text: Texts.get("BET_TURBO")
            on: bar.machine.isTurbo
            enabled: !bar.machine.isGuided
        }
    }
    Row {
        visible: !bar.isFree
        x: 336
        y: 26
        spacing: 14
        IconButton {
            objectName: "BetButtonDown" + bar.tag
            icon: "minus"
            lineIcon: true
            enabled: bar.machine.mayBet
            anchors.verticalCenter: parent.verticalCenter
        }
        BetValue {
            label: Texts.get("SLOTS_TOTAL_BET")
            text: Texts.amount(bar.machine.stake)
            width: 280
            BetLeap {
                radius: Theme.buttonRadius
                leaps: bar.machine.leaps
            }
        }
        IconButton {
            objectName: "BetButtonUp" + bar.tag
            icon: "plus"
            lineIcon: true
            enabled: bar.machine.mayBet
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    BetValue {
        objectName: "SlotsWin" + bar.tag
        visible: !bar.isFree
        label: bar.machine.wonLine ? Texts.get("SLOTS_LINE", bar.machine.wonLine) : Texts.get("BET_WIN")
        text: won.value ? Texts.amount(won.shown) : ""
        lit: true
        x: 900
        y: 26
        width: bar.width - 1220  // the large button lies beside it
    }
    Row {
        visible: bar.isFree
        x: 48
        y: 26
        spacing: 24
        BetValue {
            label: Texts.get("SLOTS_FREE_LEFT")
            text: Texts.get("SLOTS_OF", bar.machine.freeSpins, bar.machine.freeSpinsInAll)
            width: 340
        }
        BetValue {
            label: bar.machine.wonLine ? Texts.get("SLOTS_LINE", bar.machine.wonLine) : Texts.get("BET_WIN")
            text: won.value ? Texts.amount(won.shown) : ""
            lit: true
            width: 520
        }
        BetValue {
            label: Texts.get("SLOTS_SERIES_WON")
            text: total.value ? Texts.amount(total.shown) : ""
            lit: true
            width: bar.width - 1300
        }
    }
    Counter {
        id: won
        value: bar.machine.won
    }
    Counter {
        id: total
        value: bar.machine.seriesWon
    }
}
