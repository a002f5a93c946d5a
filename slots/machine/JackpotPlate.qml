import QtQuick
import shell
import slots

// A machine's own jackpot. It fills with what was collected for it. Below its least bet it is grey and says from which
// bet it can be won.
Item {
    id: plate

    property string name
    property string hue: "coral"
    property real reward: 0
    property real share: 0
    property real least: 0

    readonly property bool isLocked: least > 0

    height: 66

    Plate {
        anchors.fill: parent
        radius: 24
        lip: 5
        line: 4
        surface: Surface {
            readonly property Surface own: Surfaces.hue(plate.hue)
            light: plate.isLocked ? "#6E7FA8" : own.light
            dark: plate.isLocked ? "#3E4C74" : own.dark
            rim: plate.isLocked ? "#93A3CC" : Theme.goldRim
            edge: plate.isLocked ? "#1C2748" : own.edge
        }
    }
    Rectangle {  // what was collected
        visible: !plate.isLocked
        x: 18
        y: parent.height - 17
        width: parent.width - 36
        height: 6
        radius: 3
        color: Qt.alpha(Theme.dark, 0.4)
        Rectangle {
            width: Math.max(parent.height, parent.width * plate.share)
            height: parent.height
            radius: 3
            color: Theme.goldRim
            visible: plate.share > 0
            Behavior on width {
                NumberAnimation { duration: 400 }
            }
        }
    }
    Icon {
        name: plate.isLocked ? "lock-simple" : "lock-simple-open"
        size: 34
        color: Theme.cream
        x: 18
        anchors.verticalCenter: parent.verticalCenter
        opacity: plate.isLocked ? 1 : 0
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: 500 }
        }
    }
    Label {
        id: title
        text: plate.isLocked ? plate.name + "  " + Texts.amount(plate.reward) : plate.name
        size: plate.isLocked ? 25 : 28
        color: Theme.cream
        raised: true
        x: plate.isLocked ? 62 : 20
        y: plate.isLocked ? 1 : 0
        width: plate.isLocked ? parent.width - 76 : plate.width * 0.36
        height: plate.isLocked ? 30 : parent.height - 12
        verticalAlignment: Text.AlignVCenter
    }
    Label {
        visible: plate.isLocked
        text: Texts.get("SLOTS_FROM_BET", Texts.amount(plate.least))
        size: 25
        strong: false
        color: "#D6DEF4"
        x: 62
        y: 29
        width: parent.width - 76
    }
    Label {
        visible: !plate.isLocked
        text: Texts.amount(reward.shown)
        size: 40
        color: "white"
        raised: true
        x: title.x + title.contentWidth + 12
        width: parent.width - x - 18
        height: parent.height - 12
        horizontalAlignment: Text.AlignRight
        verticalAlignment: Text.AlignVCenter
        Counter {
            id: reward
            value: plate.reward
            seconds: 1
        }
    }
}
