import QtQuick
import engine
import shell
import bingo

// One of the news, in words that follow the language.
Control {
    id: row

    property var news: ({})
    property int number

    readonly property string cards: news.cards === 1 ? Texts.get("CARD_OF_X_CHIPS", news.price) : Texts.get("X_CARDS_OF_X_CHIPS", news.cards ?? 0, news.price ?? 0)
    // title, text, picture instead of a face, deed, whether it is the gold one
    readonly property var says: (kinds[news.type] ?? (() => ["", "", "star", "", false]))()
    readonly property var kinds: ({
        GIFT_CARDS: () => [Texts.get(news.isThanks ? "X_THANKS_YOU_FOR_THE_GIFT" : "GIFT_FROM", news.name), cards, "", news.isThanks ? "" : "THANK", true],
        HOURLY_BONUS: () => [Texts.get("HOURLY_BONUS_EX"), cards, "cards-few", "", false],
        GIFT_COLLECTABLE: () => [Texts.get("GIFT_FROM", news.name), Texts.get("COLLECTION_AND_COLLECTABLE", Texts.get("COLLECTION_TITLE_" + news.album), Texts.get("COLLECTABLE_" + news.thing)), "", "OPEN_ALBUM", false],
        GIFT_LEVEL: () => [Texts.get("LEVEL_UP_PRIZE"), Texts.get("COLLECTABLE_" + news.thing), "gift", "OPEN_ALBUM", false],
        ASK_CARDS: () => [Texts.get("ASK_CARDS_NOTIFICATION", news.name), Texts.get("BINGO_COSTS_NOTHING"), "", "ASK_CARDS_BUTTON", false],
        REPLY_ASK_CARDS: () => [Texts.get("REPLY_ASK_CARDS_NOTIFICATION", news.name), Texts.get("CARD_OF_X_CHIPS", news.price), "", "REPLY_ASK_CARDS_BUTTON", false],
        PRIZE_REPORT: () => [Texts.get("PRIZE_REPORT_TITLE", news.chips), [Texts.getOr("ROOM_" + news.room, news.roomName), ...news.prizes.map(prize => Texts.get(prize.name) + " " + Texts.amount(prize.chips))].join(" · "), "trophy", "", false]
    })

    width: 1332
    height: 128

    Plate {
        anchors.fill: parent
        radius: 34
        lip: 6
        line: row.news.isNew ? 5 : Theme.rim
        surface: Surface {
            light: row.news.isNew ? "#3563C2" : "#2C52A8"
            dark: row.news.isNew ? "#24468F" : "#1B3A7C"
            rim: row.news.isNew ? Theme.gold : Theme.line
            edge: Theme.hollow
        }
    }
    Loader {
        active: !row.says[2]
        x: 18
        y: 10
        sourceComponent: UserAvatar {
            userId: row.news.user ?? ""
            userName: row.news.name ?? ""
            looksUp: true
            display: 5
            origin: "BINGO_NEWS"
            size: 100
        }
    }
    Picture {
        visible: row.says[2]
        name: row.says[2]
        width: 104
        height: 100
        fillMode: Image.PreserveAspectFit
        x: 16
        y: 10
    }
    PaintedPicture {
        visible: Boolean(row.news.picture)
        image: remote.image
        width: 100
        height: 100
        x: row.says[3] ? 836 : 1200
        y: 10
        RemotePicture {
            id: remote
            address: row.news.picture ?? ""
        }
    }
    Label {
        text: row.says[0]
        size: 36
        color: Theme.cream
        x: 142
        y: 18
        width: row.says[3] ? (row.news.picture ? 680 : 790) : 1040
    }
    Label {
        text: row.says[1]
        size: 30
        strong: false
        color: Theme.mist
        x: 142
        y: 66
        width: row.says[3] ? (row.news.picture ? 680 : 790) : 1040
    }
    GameButton {
        objectName: "BTN_News"
        visible: row.says[3]
        text: row.says[3] ? Texts.get(row.says[3]) : ""
        rank: row.says[4] && row.news.isNew ? "primary" : "secondary"
        enabled: row.news.canAct ?? false
        size: 36
        x: 968
        y: 12
        width: 344
        height: 98
        onClicked: select(row.number)
    }
}
