import QtQuick
import shell
import portal

// One video of the ladder: what it pays, and whether it has been watched.
Item {
    id: step

    property string amount
    property int number: 1
    property real rank: 0      // 0 for the first step, 1 for the last and best
    property bool isUp: false  // it pops up when its turn comes

    readonly property bool isToday: state === "today"
    readonly property bool isDone: state === "collected"

    width: 212
    height: 380
    opacity: isUp ? 1 : 0
    scale: isUp ? 1 : 0.8
    transformOrigin: Item.Bottom
    Behavior on opacity { NumberAnimation { duration: 200 } }
    Behavior on scale {
        NumberAnimation {
            duration: 350
            easing.type: Easing.OutBack
        }
    }

    Sunburst {
        size: 330
        lit: step.isToday && step.isUp
        anchors.centerIn: card
    }
    Plate {
        id: card
        readonly property int growth: step.isToday ? 8 : 0  // larger, not scaled: that would fray its edge
        x: -growth
        width: parent.width + 2 * growth
        height: 232 + 2 * growth
        surface: {
            if (step.isToday)
                return Surfaces.primary;
            if (step.isDone)
                return Surfaces.night;
            return step.rank === 1 ? Surfaces.violet : Surfaces.blue;
        }
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: 4
        opacity: step.isDone ? 0.75 : 1
        y: 12 - growth

        Picture {
            name: step.rank > 0.5 ? "chips" : "chip-gold"
            size: 96 + 34 * step.rank
            opacity: step.isDone ? 0.45 : 1
            anchors.horizontalCenter: parent.horizontalCenter
            y: 74 - size / 2 + 6
        }
        Label {
            text: step.amount
            size: Theme.action
            color: step.isToday ? Theme.ink : step.isDone ? Theme.mist : Theme.cream
            raised: !step.isToday
            width: parent.width - 2 * Theme.inside
            x: Theme.inside
            y: 152
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Flat {  // its knob on the slider
        width: 64
        height: width
        y: 271
        anchors.horizontalCenter: parent.horizontalCenter
        color: step.isDone ? Theme.success : step.isToday ? Theme.gold : Theme.deep
        borderColor: step.isToday || step.isDone ? Theme.cream : Theme.line
        line: 5
        Icon {
            visible: step.isToday || step.isDone
            name: step.isDone ? "check" : "play"
            line: step.isDone
            size: 34
            color: step.isToday ? Theme.ink : Theme.cream
            anchors.centerIn: parent
        }
        Label {
            visible: !step.isToday && !step.isDone
            text: step.number
            size: Theme.least
            color: Theme.mist
            anchors.centerIn: parent
        }
    }
}
