import QtQuick
import shell
import slots

// A series is over: what it has brought in all.
MachineScreen {
    id: sum

    property int count: 0
    property real won: 0

    Picture {
        name: "sunburst"
        size: 1400
        x: 260
        y: -190
        visible: sum.won > 0
    }
    CandyText {
        text: MachineTexts.get(sum.machine.gameId, sum.won > 0 ? "SLOTS_SUM_TITLE" : "SLOTS_SUM_NOTHING", sum.count)
        size: 120
        x: 210
        y: sum.won > 0 ? 190 : 400
        width: 1500
        height: 190
        light: "#FFFFFF"
        dark: "#E4CCFF"
        edge: "#3E1288"
    }
    CandyText {
        visible: sum.won > 0
        text: Texts.amount(amount.shown)
        size: 300
        x: 160
        y: 360
        width: 1600
        height: 430
        Counter {
            id: amount
            value: sum.won
            seconds: 1
        }
    }
    PrimaryButton {
        objectName: "BTN_Continue" + sum.machine.tag
        text: Texts.get("CONTINUE")
        size: 56
        width: 520
        height: 136
        x: 700
        y: 820
    }
}
