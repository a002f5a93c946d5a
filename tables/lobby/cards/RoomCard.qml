import QtQuick
import shell
import tables

// A room as a card: what it takes to enter, how many play there, and which filters it passes.
Item {
    id: card

    property var room: ({})
    required property int number
    property string picture
    property bool busy: false
    property bool seen: true  // no table lies over the lobby any more
    readonly property int lift: room.bigBlind ? 40 : 0  // what is below the picture needs more room

    width: 400
    height: 700

    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        surface: Surfaces.hue(["green", "blue", "violet", "teal"][card.number % 4])
        radius: 44
        lip: 12
        line: 5
    }
    Picture {
        visible: remote.size.width <= 0
        name: card.picture
        size: 220 - card.lift
        y: 40 - card.lift / 2
        anchors.horizontalCenter: parent.horizontalCenter
    }
    RemotePicture {
        id: remote
        address: card.room.picture ?? ""
        shownSize: 352
    }
    PaintedPicture {
        image: remote.image
        radius: 30
        crop: true
        x: 24
        y: 24
        width: parent.width - 48
        height: 250 - card.lift
    }
    Row {
        x: 36
        y: 226 - card.lift
        spacing: 8
        Repeater {
            model: card.room.icons ?? []
            Flat {
                required property string modelData
                width: 52
                height: 52
                color: Qt.alpha(Theme.dark, 0.6)
                line: 0
                Icon {
                    name: parent.modelData
                    size: 34
                    anchors.centerIn: parent
                }
            }
        }
    }
    Label {
        text: Texts.getOr(card.room.name ?? "", card.room.name ?? "")
        size: 46
        raised: true
        x: 24
        y: 276 - card.lift
        width: parent.width - 48
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        spacing: 10
        y: card.room.bigBlind ? 294 : 356
        anchors.horizontalCenter: parent.horizontalCenter
        Icon {
            name: "users"
            size: 44
        }
        Label {
            text: Texts.amount(card.room.players ?? 0)
            size: 36
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Row {
        spacing: 10
        y: card.room.bigBlind ? 379 : 412
        anchors.horizontalCenter: parent.horizontalCenter
        Picture {
            visible: card.room.access > 0
            name: "chip-gold"
            size: 44
        }
        Icon {
            visible: !card.room.access && card.room.seconds > 0
            name: "timer"
            size: 44
        }
        Label {
            text: {
                if (card.room.bigBlind)
                    return Texts.shortAmount(card.room.bigBlind) + " / " + Texts.shortAmount(card.room.betLimit);
                if (card.room.access)
                    return Texts.amount(card.room.access);
                return card.room.seconds ? Texts.get("ROOM_SECONDS", card.room.seconds) : "";
            }
            size: 36
            color: card.room.canPlay || card.room.bigBlind ? Theme.cream : Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Label {
        visible: card.room.bigBlind > 0
        text: Texts.get("ROOM_BLINDS")
        size: 28
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 22
        strong: false
        x: 20
        y: 340
        width: parent.width - 40
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        visible: card.room.bigBlind > 0
        text: Texts.get("ROOM_BUY_IN", Texts.amount(card.room.access ?? 0))
        size: 32
        color: card.room.canPlay ? Theme.cream : Theme.chips
        x: 20
        y: 427
        width: parent.width - 40
        horizontalAlignment: Text.AlignHCenter
    }
    GameButton {
        readonly property int free: card.room.free ?? 0
        objectName: free ? "BTN_PlayFree" : "BTN_Autoplay"
        rank: card.room.isOffered ? "primary" : "secondary"
        text: free ? Texts.get("PLAY_FREE") + " " + Texts.amount(free) : Texts.get("PLAY")
        icon: free ? "film-slate" : card.room.canPlay ? "" : "warning"
        size: free ? 36 : 44
        x: 28
        y: 480
        width: parent.width - 56
        height: 100
        enabled: !card.busy
        onClicked: select(card.number)
        Aiming { isSeen: card.seen }
    }
    GameButton {
        objectName: "BTN_RoomTables"
        visible: !card.room.bigBlind
        rank: "quiet"
        text: Texts.get("ROOM_TABLES")
        size: 34
        x: 28
        y: 590
        width: parent.width - 56
        height: 84
        enabled: !card.busy
        onClicked: select(card.number)
    }
    GameButton {  // a table for friends
        objectName: "BTN_PrivateTable"
        visible: card.room.bigBlind > 0
        rank: "quiet"
        text: Texts.get("TABLE_IS_PRIVATE")
        icon: "lock-simple"
        size: 34
        x: 28
        y: 590
        width: parent.width - 56
        height: 84
        enabled: !card.busy
        onClicked: select(card.number)
    }
}
