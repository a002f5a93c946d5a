import QtQuick
import shell
import bingo

// Along the lobby's lower edge: what there is besides playing.
Item {
    id: bar

    required property BingoCompanion companion
    property real beyond: 0  // so much further it goes on both sides

    y: 956
    width: 1920
    height: 124

    BarGround {
        atBottom: true
        x: -bar.beyond
        width: parent.width + 2 * bar.beyond
        height: parent.height
    }
    Row {
        x: 28
        BarButton {
            objectName: "BTN_Albums"
            text: Texts.get("BINGO_ALBUM")
            picture: "albums"
            badge: bar.companion.fullAlbums || ""
            divided: false
        }
        BarButton {
            objectName: "BTN_Gems"
            text: Texts.get("BINGO_GEMS")
            picture: "jewel-red"
            badge: bar.companion.cardsForGems || ""
        }
        BarButton {
            objectName: "BTN_News"
            text: Texts.get("BINGO_NEWS")
            picture: "letter"
            badge: bar.companion.unreadNews || ""
        }
        BarButton {
            objectName: "BTN_Players"
            text: Texts.get("BINGO_PLAYERS")
            picture: "friends"
        }
    }
}
