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
        size: 220
        y: 40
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
        height: 250
    }
    Row {
        x: 36
        y: 226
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
        text: Texts.get(card.room.name ?? "") || (card.room.name ?? "")
        size: 46
        raised: true
        x: 24
        y: 292
        width: parent.width - 48
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        spacing: 10
        y: 360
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
        y: 416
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
            color: card.room.canPlay ? Theme.cream : Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    GameButton {
        objectName: "BTN_Autoplay"
        rank: card.number === 0 ? "primary" : "secondary"
        text: Texts.get("PLAY")
        icon: card.room.canPlay ? "" : "warning"
        size: 44
        x: 28
        y: 480
        width: parent.width - 56
        height: 100
        enabled: !card.busy
        onClicked: select(card.number)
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
