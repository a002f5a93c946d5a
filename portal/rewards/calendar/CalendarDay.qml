import QtQuick
import engine
import shell
import portal

// One day of the calendar: behind the player, today, or still to come.
Item {
    id: day

    property string label
    property string picture
    property string text
    property int number: 0
    property bool isLast: false   // the best of all
    property bool isShown: false  // the days come up one after the other

    readonly property bool isToday: state === "today"
    readonly property bool isClaimed: state === "claimed"
    readonly property int growth: isToday ? 10 : 0

    height: 380
    z: isToday ? -1 : 0  // its light lies below the others
    opacity: 0

    SequentialAnimation {
        running: day.isShown
        PauseAnimation { duration: 90 * day.number }
        ParallelAnimation {
            NumberAnimation {
                target: day
                property: "opacity"
                to: 1
                duration: 160
            }
            NumberAnimation {
                target: rise
                property: "y"
                from: 120
                to: 0
                duration: 420
                easing.type: Easing.OutBack
            }
        }
    }
    transform: Translate { id: rise }

    Sunburst {
        size: 500
        lit: day.isToday && day.isShown
        anchors.centerIn: tile
    }
    Plate {
        id: tile
        x: -day.growth
        y: -day.growth
        width: parent.width + 2 * day.growth
        height: parent.height + 2 * day.growth
        surface: {
            if (day.isToday)
                return Surfaces.primary;
            if (day.isClaimed)
                return Surfaces.night;
            return day.isLast ? Surfaces.violet : Surfaces.blue;
        }
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: 4
        opacity: day.isClaimed ? 0.8 : 1
    }
    Label {
        text: day.label
        size: Theme.least
        color: day.isToday ? Theme.ink : day.isClaimed ? Theme.mist : Theme.cream
        x: Theme.inside
        y: 22
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
    }
    Picture {
        name: day.picture
        size: Math.min(day.isToday || day.isLast ? 172 : 146, day.width - 2 * Theme.inside)
        opacity: day.isClaimed ? 0.35 : 1
        x: (parent.width - width) / 2
        y: 178 - height / 2
        scale: 1.05 + 0.05 * calling.wave
        Sway {  // today's calls for the player
            id: calling
            duration: 1200
            running: day.isToday && day.isShown
        }
    }
    Flat {
        visible: day.isClaimed
        width: 84
        height: width
        x: (parent.width - width) / 2
        y: 178 - height / 2
        color: Theme.success
        borderColor: Theme.cream
        line: 5
        Icon {
            name: "check"
            line: true
            size: 50
            anchors.centerIn: parent
        }
    }
    Icon {
        visible: day.state === "next" && !day.text  // nobody knows yet what it brings
        name: "lock"
        size: 56
        color: Theme.mist
        anchors.horizontalCenter: parent.horizontalCenter
        y: 284
    }
    Label {
        text: day.text
        size: Theme.action
        color: day.isToday ? Theme.ink : day.isClaimed ? Theme.mist : Theme.cream
        raised: !day.isToday && !day.isClaimed
        x: Theme.inside
        y: 276
        width: parent.width - 2 * x
        height: 78
        fontSizeMode: Text.Fit  // an item has a name in place of a number
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        lineHeight: 0.9
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
