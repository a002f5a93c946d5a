import QtQuick
import shell
import bingo

// A room, between matches and during them: the cloth that the cards lie on, who is here, the shop, and the bar below.
// The match itself lies on top of the cloth.
Item {
    id: room

    required property BingoCompanion companion
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0
    readonly property alias isOffering: match.isOffering
    readonly property string picture: controller.picture || look.picture
    readonly property var look: BingoLook.of(controller.kind)
    readonly property bool isPortrayed: controller.kind === "supervip"  // there, my own portrait hangs at the door

    width: 1920
    height: 1080

    BingoRoomController {
        id: controller
        isBarSeen: room.visible && !room.companion.hasSmallGames && !room.companion.isChatOut
    }
    CardShopController { id: shop }

    Rectangle {
        x: -room.beyond
        y: -room.above
        width: parent.width + 2 * room.beyond
        height: parent.height + 2 * room.above
        color: room.look.cloth.edge
        opacity: match.isOpen ? 0.68 : 0.34
        Behavior on opacity { NumberAnimation { duration: 400 } }
    }
    Plate {  // the cloth in its frame, which goes on beyond the right edge
        x: 304
        y: 278
        width: 1760 + room.beyond
        height: 760 + room.above
        radius: 56
        line: 6
        surface: room.look.frame
    }
    Plate {
        x: 322
        y: 296
        width: 1740 + room.beyond
        height: 760 + room.above
        radius: 42
        line: Theme.rim
        surface: room.look.cloth
    }
    Plate {
        x: 304
        y: 122
        width: 300
        height: 132
        radius: 28
        lip: 6
        line: Theme.rim
        surface: Surfaces.plaque
        Loader {
            active: room.isPortrayed
            x: 8
            y: 6
            sourceComponent: UserAvatar {
                userId: controller.me.id ?? ""
                userName: controller.me.name ?? ""
                avatarUrl: controller.me.url ?? ""
                size: 112
            }
        }
        Label {
            text: BingoLook.nameOf(controller)
            size: 34
            color: Theme.cream
            x: room.isPortrayed ? 126 : 20
            y: 15
            width: parent.width - x - 16
        }
        Row {
            x: room.isPortrayed ? 126 : 20
            y: 66
            spacing: 10
            Icon {
                name: "users"
                size: 42
                color: Theme.mist
            }
            Label {
                text: Texts.amount(controller.players)
                size: 34
                color: Theme.mist
                rightPadding: room.isPortrayed ? 0 : 22
                anchors.verticalCenter: parent.verticalCenter
            }
            Picture {
                visible: controller.cards > 0 && !room.isPortrayed
                name: "cards-1"
                width: 64
                height: 48
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                objectName: "TXT_Cards"
                visible: controller.cards > 0 && !room.isPortrayed
                text: controller.cards
                size: 34
                color: Theme.mist
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    Flat {  // the board that the prizes hang on
        x: 770
        y: 152
        width: 1200 + room.beyond
        height: 126
        radius: 34
        color: Qt.alpha("#0A1838", 0.72)
        line: 0
    }
    NextGame {
        controller: controller
        visible: !match.isRunning && !match.isAsking
        x: 622
    }
    CardShop {
        id: counter
        shop: shop
        room: controller
        above: room.above
        isOpen: !match.isOpen && isKnown
        isKnown: !match.isAsking
    }
    BingoMatch {
        id: match
        look: room.look
        beyond: room.beyond
        above: room.above
        covered: room.companion.isChatOut ? 460 : room.companion.hasSmallGames ? 678 : 0
    }
    Component {
        id: flying
        FlyingToken {
            objectName: "IMG_BoughtCard"
            name: "cards-1"
        }
    }
    Connections {
        target: shop
        function onCardsBought(from: int) {  // they fly to where they are counted
            const to = room.isPortrayed ? Qt.point(658, 866) : Qt.point(490, 210);
            flying.createObject(room, { from: counter.centerOf(from), to: to }).leave();
        }
    }
    BingoBar {
        controller: controller
        companion: room.companion
        beyond: room.beyond
        y: 940 + room.above
    }
    SmallGames {
        companion: room.companion
        enabled: !match.isOffering
        beyond: room.beyond
        above: room.above
    }
    CompanyMenu {
        companion: room.companion
        controller: controller
        x: -room.beyond
        y: -room.above
        width: parent.width + 2 * room.beyond
        height: parent.height + 2 * room.above
    }
}
