import QtQuick
import shell
import bingo

// Along a room's lower edge: the player's level and what waits on the way to the next, free cards, the order, and more.
Item {
    id: bar

    required property BingoRoomController controller
    required property BingoCompanion companion
    property real beyond: 0  // so much further the bar goes on both sides

    width: 1920
    height: 140

    component Deed: Pressable {
        id: deed
        property string picture
        property string title
        property string note
        property bool isLit: false
        width: 332
        height: 104
        Plate {
            anchors.fill: parent
            radius: Theme.buttonRadius
            lip: Theme.buttonLip
            line: deed.isLit ? 5 : Theme.rim
            sink: deed.sink
            surface: deed.isLit ? bar.lit : Surfaces.tool
        }
        Picture {
            name: deed.picture
            width: 104
            height: 78
            x: 10
            y: 8 + deed.sink
            opacity: deed.busy ? 0.4 : 1
        }
        Loader {
            active: deed.busy
            x: 34
            y: 20
            sourceComponent: Spinner {}
        }
        Label {
            text: deed.title
            size: 32
            color: Theme.cream
            x: 120
            y: 12 + deed.sink
            width: parent.width - x - 16
        }
        Label {
            text: deed.note
            size: 28
            color: deed.isLit ? Theme.cream : Theme.chips
            x: 120
            y: 50 + deed.sink
            width: parent.width - x - 16
        }
        FocusRing {
            control: deed
            radius: Theme.buttonRadius + 8
        }
    }
    readonly property Surface lit: Surface {
        light: "#4C80E8"
        dark: "#2A4E9E"
        rim: Theme.gold
        edge: "#0C1C44"
    }

    BarGround {
        atBottom: true
        x: -bar.beyond
        width: parent.width + 2 * bar.beyond
        height: parent.height
    }
    Flat {
        id: way
        x: 108 - bar.beyond
        y: 50
        width: 348 + bar.beyond
        height: 42
        color: Theme.hollow
        line: Theme.rim
        Flat {
            visible: width > height / 2
            x: 6
            y: 6
            width: (parent.width - 12) * bar.controller.progress
            height: parent.height - 12
            color: Theme.turn
            line: 0
            Behavior on width {
                enabled: bar.controller.slides
                NumberAnimation { duration: 500; easing.type: Easing.OutCubic }
            }
        }
        Caption { text: Texts.get("XP_BAR_LEVEL", bar.controller.level) }
    }
    Picture {
        id: star
        readonly property int level: bar.controller.level
        property int before: 0
        onLevelChanged: {
            if (before > 0)
                leap.restart();
            before = 1;
        }
        SequentialAnimation {
            id: leap
            NumberAnimation { target: star; property: "scale"; to: 1.5; duration: 200; easing.type: Easing.OutQuad }
            NumberAnimation { target: star; property: "scale"; to: 1; duration: 500; easing.type: Easing.OutBack }
        }
        objectName: "IMG_Level"
        name: "star"
        size: 108
        x: 14 - bar.beyond
        y: 12
        Label {
            text: bar.controller.level
            size: 36
            color: "#7A4306"
            width: Math.min(Math.ceil(implicitWidth), 62)
            anchors.centerIn: parent
            anchors.verticalCenterOffset: 5
        }
    }
    Repeater {
        model: bar.controller.gifts
        Picture {
            required property int index
            readonly property real at: (index + 1) / bar.controller.gifts
            name: "gift"
            size: at === 1 ? 82 : 56
            opacity: at < bar.controller.progress ? 0.35 : 1
            x: way.x + way.width * at - width / 2 - (at === 1 ? 6 : 0)
            y: 70 - height / 2 - 3
        }
    }
    Label {  // what the stars have just brought
        readonly property int points: bar.controller.gained
        text: "+" + shown
        property int shown
        onPointsChanged: if (points > 0) shown = points
        size: 34
        raised: true
        color: Theme.chips
        x: way.x + way.width - width - 16
        y: 8
        opacity: points > 0 ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: 400 } }
    }
    Deed {
        objectName: "BTN_HourlyCards"
        visible: !bar.controller.isTaught
        picture: "cards-few"
        title: Texts.get("FREE_CARDS")
        note: bar.controller.freePrice > 0 ? Texts.get("BINGO_UP_TO", bar.controller.freePrice)
            : bar.controller.isFreeReady ? Texts.get("BINGO_COLLECT_NOW") : Texts.get("BINGO_IN", bar.controller.freeIn)
        isLit: bar.controller.isFreeReady
        enabled: true
        busy: bar.controller.isCollecting
        x: 510
        y: 20
        Caption { text: Texts.get("BINGO_FREE_CARDS_CAPTION") }
    }
    Deed {
        objectName: "BTN_Order"
        visible: !bar.controller.isTaught
        picture: "cards-many"
        title: Texts.get("BINGO_AUTOMATIC")
        note: bar.controller.orderedMatches > 0
            ? Texts.get("BINGO_ORDER_LEFT", bar.controller.orderedCards, bar.controller.orderedMatches)
            : Texts.get("BINGO_NO_ORDER")
        x: 860
        y: 20
        Caption { text: Texts.get("BINGO_ORDER_CAPTION") }
    }
    IconButton {
        objectName: "BTN_More"
        icon: "dots-three-outline"
        width: 104
        height: 104
        x: 1212
        y: 20
        Caption { text: Texts.get("BINGO_MORE") }
        Badge {
            text: bar.companion.unreadNews || ""
            anchors.right: parent.right
            anchors.rightMargin: -6
            y: -12
        }
    }
    Pressable {  // what the cards' gems come to, and the way to exchange them
        id: gems
        objectName: "BTN_Gems"
        x: 1338
        y: 20
        width: 116
        height: 104
        Plate {
            anchors.fill: parent
            radius: Theme.buttonRadius
            lip: Theme.buttonLip
            line: bar.companion.cardsForGems > 0 ? 5 : Theme.rim
            sink: gems.sink
            surface: bar.companion.cardsForGems > 0 ? bar.lit : Surfaces.tool
        }
        Picture {
            objectName: "IMG_Gems"
            name: "jewel-red"
            size: 54
            y: 8 + gems.sink
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: Texts.amount(bar.controller.gems)
            size: 32
            color: Theme.cream
            width: Math.min(Math.ceil(implicitWidth), 96)
            y: 56 + gems.sink
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Caption {
            text: Texts.get(isTold ? "BINGO_FIRST_GEM" : "BINGO_GEMS")
            isTold: bar.controller.hasFirstGem
        }
        FocusRing {
            control: gems
            radius: Theme.buttonRadius + 8
        }
    }
    ChatButton {
        companion: bar.companion
        x: 1476
        y: 20
        width: 412 + bar.beyond
    }
}
