import QtQuick
import shell
import bingo

// What came by itself: it comes in from the left over the caller's jacket, where nothing is to be read or bought, waits
// for a moment and fades. A touch opens a gift, also while it fades, and sends a badge away.
Pressable {
    id: banner

    required property BingoCompanion companion

    readonly property bool isShown: companion.banner.kind !== undefined
    property var said: ({})  // it leaves with what it said last
    property real shift: 0

    objectName: "BTN_Banner"
    width: 424
    height: 160
    x: 14 + shift
    y: 784
    z: 4
    opacity: isShown ? 1 : 0
    visible: opacity > 0
    onIsShownChanged: if (isShown) arrive.restart()
    NumberAnimation {
        id: arrive
        target: banner
        property: "shift"
        from: -460
        to: 0
        duration: 500
        easing.type: Easing.OutBack
    }
    Behavior on opacity { NumberAnimation { duration: 500 } }
    Connections {
        target: banner.companion
        function onChanged() {
            if (banner.isShown)
                banner.said = banner.companion.banner;
        }
    }

    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        radius: 48
        lip: 8
        line: 6
        sink: banner.sink
        surface: Surface {
            light: "#5A93F8"
            dark: "#2A4E9E"
            rim: Theme.gold
            edge: "#0C1C44"
        }
    }
    Picture {
        visible: banner.said.kind === "gift" || banner.said.kind === "prize"
        name: banner.said.kind === "prize" ? "trophy" : "gift"
        size: 104
        x: 20
        y: 24 + banner.sink
    }
    BingoBadge {
        visible: banner.said.kind === "badge"
        badge: Math.max(0, banner.said.badge ?? 0)
        width: 104
        x: 20
        y: 18 + banner.sink
    }
    Label {
        text: banner.said.title ? Texts.get(banner.said.title, ...banner.said.values) : ""
        size: 34
        raised: true
        color: Theme.chips
        x: 138
        y: 10 + banner.sink
        width: parent.width - x - 22
        height: 68
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        lineHeight: 0.9
        fontSizeMode: Text.Fit
        verticalAlignment: Text.AlignVCenter
    }
    Label {
        text: banner.said.kind === "badge" ? Texts.get("BADGE_" + banner.said.badge) : banner.said.kind ? Texts.get("BINGO_TOUCH_TO_OPEN") : ""
        size: 30
        color: Theme.cream
        x: 138
        y: 78 + banner.sink
        width: parent.width - x - 22
        height: 58
        wrapMode: Text.WordWrap
        lineHeight: 0.9
        fontSizeMode: Text.Fit
    }
}
