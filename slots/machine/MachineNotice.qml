import QtQuick
import shell
import slots

// A large win or a jackpot, in letters over the machine; and what to do when the line is down.
Item {
    id: notice

    required property MachineController machine

    readonly property string what: machine.notice

    anchors.fill: parent
    visible: opacity > 0
    opacity: what ? 1 : 0
    Behavior on opacity {
        NumberAnimation { duration: 200 }
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.5
        visible: notice.what !== "LOST"
    }
    CandyText {
        visible: notice.what !== "LOST"
        text: notice.what === "JACKPOT" ? Texts.get("SLOTS_JACKPOT", notice.machine.noticedName) : notice.what ? Texts.get("SLOTS_" + notice.what) : ""
        size: 200
        width: 1600
        height: 300
        x: 160
        y: 280
        light: "#FFFFFF"
        dark: "#FFD0E0"
        edge: "#8E0F4A"
        scale: notice.what ? 1 : 0.4
        Behavior on scale {
            NumberAnimation {
                duration: 400
                easing.type: Easing.OutBack
            }
        }
    }
    CandyText {
        visible: notice.what !== "LOST"
        text: amount.value ? Texts.amount(amount.shown) : ""
        size: 190
        width: 1400
        height: 285
        x: 260
        y: 540
        Counter {
            id: amount
            value: notice.machine.noticed
            seconds: 1
        }
    }
    Pill {
        visible: notice.what === "LOST"
        text: Texts.get("SLOTS_LOST")
        color: Qt.alpha(Theme.dark, 0.9)
        x: 960 - width / 2
        y: 480
    }
}
