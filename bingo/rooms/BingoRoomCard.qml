import QtQuick
import shell
import bingo

// A room in the carousel. The one in the middle is large and has the button; a touch brings another one there.
Pressable {
    id: card

    property var room: ({})  // as BingoRoomsController has it
    property bool isCentred: false
    property bool isGoing: false

    readonly property var look: BingoLook.of(room.kind ?? "")
    readonly property bool isForVips: room.kind === "vip" || room.kind === "supervip"
    readonly property string barred: room.isClosed ? Texts.get("BINGO_CLOSED")
        : room.isLocked ? Texts.get(room.kind === "supervip" ? "BINGO_SUPERVIP_ONLY" : "BINGO_VIP_ONLY")
        : room.isFull ? Texts.get("ROOM_FULL") : ""

    width: 600
    height: 730

    Shadow { drop: 20 }
    Plate {
        anchors.fill: parent
        radius: 50
        lip: 14
        line: card.isCentred ? 7 : 5
        surface: card.look.head
    }
    RoomPicture {
        picture: card.room.picture || card.look.picture
        x: 20
        y: 20
        width: parent.width - 40
        height: 322
        frame: card.isForVips ? "#FFE08A" : Theme.cream
        radius: 36
        shade: card.room.isClosed ? 0.6 : 0
    }
    Flat {  // the sign at a closed door
        visible: card.room.isClosed ?? false
        width: closed.width + 90
        height: 96
        x: (parent.width - width) / 2
        y: 128
        rotation: -4
        radius: 20
        color: Theme.danger
        line: 6
        borderColor: Theme.cream
        Label {
            id: closed
            text: Texts.get("BINGO_CLOSED")
            size: 44
            color: Theme.cream
            anchors.centerIn: parent
        }
    }
    Pill {
        icon: "users"
        text: Texts.amount(card.room.players ?? 0)
        x: 44
        y: 42
        height: 64
    }
    Row {
        x: 44
        y: 242
        spacing: -18
        Repeater {
            model: Math.min(4, card.room.friends?.length ?? 0)
            UserAvatar {
                required property int index
                userId: card.room.friends[index]?.id ?? ""
                userName: card.room.friends[index]?.name ?? ""
                avatarUrl: card.room.friends[index]?.url ?? ""
                size: 82
            }
        }
        Label {  // who found no place
            visible: card.room.friends?.length > 4
            text: "+" + ((card.room.friends?.length ?? 0) - 4)
            size: 38
            raised: true
            color: Theme.cream
            leftPadding: 30
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Label {
        text: BingoLook.nameOf(card.room)
        size: 54
        raised: true
        color: Theme.cream
        x: 32
        y: 354
        width: parent.width - 64
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {
        x: 30
        y: 432
        width: parent.width - 60
        height: 116
        radius: 32
        color: Qt.alpha(card.look.head.edge, 0.72)
        line: 0
        Picture {
            name: "trophy"
            size: 84
            x: 20
            y: 14
        }
        Label {
            text: Texts.get("BINGO_POT")
            size: 28
            color: Theme.cream
            x: 120
            y: 12
            width: parent.width - x - 20
        }
        Label {
            text: Texts.get("BINGO_POT_FROM", Texts.amount(card.room.jackpot ?? 0))  // and the bingo's own prize
            size: 54
            raised: true
            color: Theme.chips
            x: 120
            y: 42
            width: parent.width - x - 20
        }
    }
    Row {
        x: card.isCentred ? 36 : (parent.width - width) / 2
        y: 590
        spacing: 10
        Picture {
            name: "chip-gold"
            size: 66
            anchors.verticalCenter: parent.verticalCenter
        }
        Column {
            anchors.verticalCenter: parent.verticalCenter
            spacing: -4
            Label {
                text: Texts.amount(card.room.price ?? 0)
                size: 46
                raised: true
                color: Theme.cream
            }
            Label {
                text: Texts.get("BINGO_A_CARD")
                size: 28
                raised: true
                color: Theme.cream
                width: Math.min(implicitWidth, 110)
            }
        }
    }
    GameButton {
        objectName: "BTN_Play"
        rank: card.room.isDear && !card.barred ? "secondary" : "primary"
        visible: card.isCentred
        enabled: !card.room.isClosed
        text: card.barred || Texts.get(card.room.isBest ? "BINGO_PLAY_NOW" : "BINGO_ENTER")
        icon: card.barred ? "lock-simple" : card.room.isDear ? "warning" : ""
        busy: card.isGoing
        size: card.barred ? 36 : 50
        x: 232
        y: 576
        width: parent.width - x - 30
        height: 116
    }
    Picture {
        visible: card.room.isBest ?? false
        name: "sash-red"
        width: 460
        height: 82
        x: (parent.width - width) / 2
        y: -34
        fillMode: Image.Stretch
        Label {
            text: Texts.get("BINGO_BEST_FOR_YOU")
            size: 36
            raised: true
            color: Theme.cream
            x: 40
            width: parent.width - 80
            height: 68
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Flat {
        visible: card.room.free > 0
        width: 158
        height: 64
        x: parent.width - width - 44
        y: 42
        color: Theme.cream
        line: 0
        Picture {
            name: "cards-1"
            width: 76
            height: 57
            x: 12
            y: 4
        }
        Label {
            text: "× " + Texts.amount(card.room.free ?? 0)
            color: Theme.ink
            x: 92
            width: 56
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FocusRing {
        control: card
        radius: 58
    }
}
