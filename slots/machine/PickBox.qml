import QtQuick
import shell
import slots

// The box that opens a picking game, and the one that closes it with the prize.
MachineScreen {
    id: box

    property real won: -1
    property bool isLost: false

    readonly property bool isEnd: won >= 0

    Picture {
        name: "sunburst"
        size: 1400
        x: 260
        y: -190
    }
    MachinePicture {
        machine: box.machine
        name: box.isEnd ? box.machine.look.bonusGame.opened : box.machine.look.bonusGame.closed
        width: 420
        height: 420
        x: 750
        y: 110
        scale: 0.4
        NumberAnimation on scale {
            to: 1
            duration: 450
            easing.type: Easing.OutBack
        }
    }
    CandyText {
        text: box.isEnd ? Texts.amount(amount.shown) : Texts.get("SLOTS_TREASURE")
        size: box.isEnd ? 210 : 150
        x: 210
        y: 500
        width: 1500
        height: 300
        light: box.isEnd ? "#FFF6C4" : "#FFFFFF"
        dark: box.isEnd ? "#FFB52A" : "#A8ECFF"
        edge: "#07366E"
        Counter {
            id: amount
            value: Math.max(0, box.won)
            seconds: 1
        }
    }
    Label {
        visible: box.isLost
        text: Texts.get("SLOTS_PICK_LOST")
        size: 40
        raised: true
        x: 360
        y: 770
        width: 1200
        horizontalAlignment: Text.AlignHCenter
    }
    PrimaryButton {
        objectName: "BTN_Start" + box.machine.tag
        text: Texts.get(box.isEnd ? "CONTINUE" : box.isLost ? "SLOTS_AGAIN" : "SLOTS_OPEN")
        size: 56
        width: 520
        height: 136
        x: 700
        y: 840
    }
}
