import QtQuick
import shell
import bingo

// What came by itself: it rises, waits for a moment and fades. A gift opens by a touch.
Pressable {
    id: banner

    required property BingoCompanion companion

    readonly property bool isShown: companion.banner.kind !== undefined
    property var said: ({})  // it leaves with what it said last

    objectName: "BTN_Banner"
    width: 760
    height: 190
    x: (parent.width - width) / 2
    y: isShown ? 690 : 1120
    z: 4
    enabled: isShown && Boolean(said.opens)
    opacity: isShown ? 1 : 0
    visible: opacity > 0
    Behavior on y {
        enabled: banner.isShown
        NumberAnimation { duration: 500; easing.type: Easing.OutBack }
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
        size: 150
        x: 24
        y: 14
    }
    BingoBadge {
        visible: banner.said.kind === "badge"
        badge: Math.max(0, banner.said.badge ?? 0)
        width: 140
        x: 26
        y: 12
    }
    Label {
        text: banner.said.title ? Texts.get(banner.said.title, ...banner.said.values) : ""
        size: 42
        raised: true
        color: Theme.chips
        x: 196
        y: banner.said.kind === "badge" ? 26 : 30
        width: parent.width - x - 30
        height: 60
    }
    Label {
        text: banner.said.kind === "badge" ? Texts.get("BADGE_" + banner.said.badge) : banner.said.kind ? Texts.get("BINGO_TOUCH_TO_OPEN") : ""
        size: 34
        color: Theme.cream
        x: 196
        y: 92
        width: parent.width - x - 30
        height: 76
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        lineHeight: 0.9
        fontSizeMode: Text.Fit
    }
}
