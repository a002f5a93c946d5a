import QtQuick
import shell
import bingo

// Between matches: cards to buy in the middle of the cloth, the caller beside them, and below what is free or one's own
// choice. When the match begins all of it leaves downwards.
Item {
    id: view

    required property CardShopController shop
    required property BingoRoomController room
    property real above: 0  // so much further the window reaches, above and below
    property bool isOpen: true
    property bool isKnown: true  // what can be bought; until then nobody sees it, not even on its way out

    readonly property string said: {
        if (room.isCalling)
            return Texts.get(shop.bought > 0 ? "BINGO_SAYS_NEXT" : "BINGO_SAYS_WAIT");
        if (shop.most > 0 && shop.bought >= shop.most)
            return Texts.get("BINGO_SAYS_FULL");
        if (room.seconds >= 0 && room.seconds <= 10)
            return Texts.get(shop.bought > 0 ? "BINGO_SAYS_READY" : "BINGO_SAYS_LAST");
        return Texts.get(shop.bought > 0 ? "BINGO_SAYS_MORE" : "BINGO_SAYS_WELCOME");
    }
    readonly property var hues: ["teal", "violet", "green", "coral"]

    // The place after the last pack is that of the free cards.
    function centerOf(pack: int): point {
        return pack === 4 ? Qt.point(1107, 856 + above / 2) : Qt.point(packs.x + pack * (342 + packs.spacing) + 171, packs.y + 130);
    }

    anchors.fill: parent
    enabled: isOpen
    visible: drop < 800 && isKnown
    property real drop: isOpen ? 0 : 800
    Behavior on drop {
        NumberAnimation {
            duration: 250
            easing.type: view.isOpen ? Easing.OutCubic : Easing.InCubic
        }
    }

    Picture {
        name: "caller"
        width: 448
        height: 500
        x: 2
        y: 442 + view.above + view.drop
        z: 1
    }
    Item {
        x: 26
        y: 424 + view.above - height + view.drop  // grows upwards
        z: 1
        width: 370
        height: words.height + 44
        Flat {
            anchors.fill: parent
            radius: 32
            color: Theme.cream
            line: 0
        }
        Picture {
            name: "bubble-tail-down"
            width: 44
            height: 30
            x: 150
            y: parent.height - 4
        }
        Label {
            id: words
            text: view.said
            size: 32
            color: Theme.ink
            x: 20
            y: 20
            width: parent.width - 40
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Row {
        id: packs
        x: 462
        y: 338 + view.above / 2 + view.drop
        spacing: 16
        Repeater {
            model: view.shop.packs.length
            CardPack {
                required property int index
                readonly property var pack: view.shop.packs[index] ?? {}
                objectName: "BTN_Pack" + (index + 1)
                cards: pack.amount ?? 0
                price: pack.total ?? 0
                picture: cards > 12 ? "cards-all" : cards > 4 ? "cards-many" : cards > 1 ? "cards-few" : "cards-1"
                hue: view.hues[index]
                isBest: index === view.shop.best
                isMost: pack.isMost ?? false
                enabled: pack.isAvailable ?? false
                busy: index === view.shop.buying
                ribbon: cards === 4 && enabled ? Texts.get("BINGO_MOST_POPULAR") : ""
            }
        }
    }
    Row {
        x: 462
        y: 804 + view.above / 2 + view.drop
        spacing: 18
        Flat {
            width: 392
            height: 104
            radius: Theme.buttonRadius
            color: Qt.alpha(Theme.dark, 0.4)
            line: Theme.rim
            borderColor: Qt.alpha(Theme.cream, 0.3)
            Label {
                text: Texts.get(!view.shop.bought ? "BINGO_OWNED_NONE" : view.room.isCalling ? "BINGO_OWNED_NEXT" : "BINGO_OWNED", view.shop.bought)
                size: 36
                color: Theme.cream
                x: 20
                width: parent.width - 40
                horizontalAlignment: Text.AlignHCenter
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        SecondaryButton {
            objectName: "BTN_FreeCards"
            visible: view.shop.freeCards > 0
            text: Texts.get("BINGO_PLAY_FREE", view.shop.freeCards)
            picture: "gift"
            size: 38
            busy: view.shop.takesFree
            width: 470
        }
        QuietButton {
            objectName: "BTN_OwnCards"
            visible: !view.room.isTaught
            text: Texts.get("BINGO_OWN_CARDS")
            icon: "hand-pointing"
            size: 38
            width: 470
        }
    }
}
