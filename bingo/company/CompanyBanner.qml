import QtQuick
import shell
import bingo

// What came by itself: it comes down over the balls, where nothing is for sale, waits for a moment and fades. A touch opens
// a gift, also while it fades, and sends a badge away.
Pressable {
    id: banner

    required property BingoCompanion companion

    readonly property bool isShown: companion.banner.kind !== undefined
    property var said: ({})  // it leaves with what it said last
    property real drop: 0

    objectName: "BTN_Banner"
    width: 760
    height: 150
    x: companion.isChatOut ? 684 : 950
    y: 12 + drop
    z: 4
    opacity: isShown ? 1 : 0
    visible: opacity > 0
    onIsShownChanged: if (isShown) arrive.restart()
    NumberAnimation {
        id: arrive
        target: banner
        property: "drop"
        from: -180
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
        visible: banner.said.kind === "gift"
        name: "gift"
        size: 118
        x: 26
        y: 10 + banner.sink
    }
    BingoBadge {
        visible: banner.said.kind === "badge"
        badge: Math.max(0, banner.said.badge ?? 0)
        width: 110
        x: 30
        y: 10 + banner.sink
    }
    Label {
        text: banner.said.title ? Texts.get(banner.said.title, ...banner.said.values) : ""
        size: 42
        raised: true
        color: Theme.chips
        x: 166
        y: 14 + banner.sink
        width: parent.width - x - 30
        height: 54
    }
    Label {
        text: banner.said.kind === "badge" ? Texts.get("BADGE_" + banner.said.badge) : banner.said.kind ? Texts.get("BINGO_TOUCH_TO_OPEN") : ""
        size: 34
        color: Theme.cream
        x: 166
        y: 68 + banner.sink
        width: parent.width - x - 30
        height: 66
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        lineHeight: 0.9
        fontSizeMode: Text.Fit
    }
}
