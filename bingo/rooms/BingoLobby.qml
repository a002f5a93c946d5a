import QtQuick
import shell
import bingo

// Play at once in the best room, or choose.
Item {
    id: lobby

    required property BingoRoomsController controller
    required property BingoCompanion companion
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0

    readonly property int floor: 916  // where the tiles end
    readonly property var best: controller.best
    readonly property var vip: controller.vip
    readonly property var superVip: controller.superVip

    width: 1920
    height: 1080

    Shadow {
        anchors.fill: quick
        drop: 18
    }
    Flat {
        x: quick.x
        y: quick.y + 14
        width: quick.width
        height: quick.height
        radius: 52
        color: "#8E1F40"
        line: 0
    }
    RoomPicture {
        id: quick
        picture: lobby.best.picture || BingoLook.of(lobby.best.kind ?? "").picture
        x: 44
        y: 176
        width: 1092
        height: lobby.floor - y
        frame: "#FF7A6E"
        radius: 52
    }
    Rectangle {
        x: quick.x + 16
        y: quick.y + quick.height - 316
        width: quick.width - 32
        height: 300
        gradient: Gradient {
            GradientStop { position: 0; color: Qt.alpha("#7A1838", 0) }
            GradientStop { position: 0.5; color: Qt.alpha("#7A1838", 0.88) }
            GradientStop { position: 1; color: "#7A1838" }
        }
    }
    Flat {
        x: quick.x
        y: quick.y
        width: quick.width
        height: quick.height
        radius: 52
        color: "transparent"
        line: 17
        borderColor: "#FF7A6E"
    }
    Pill {
        visible: lobby.controller.playing > 0
        icon: "users"
        text: Texts.get("BINGO_PLAYING", lobby.controller.playing)
        x: 84
        y: 216
    }
    Picture {
        name: "caller"
        width: 732
        height: 820
        x: 452
        y: quick.y + quick.height - height - 13
    }
    Label {
        text: Texts.get("BINGO_QUICK_MATCH")
        size: 92
        raised: true
        color: Theme.cream
        x: 92
        y: lobby.floor - 282
        width: 500
    }
    Label {
        visible: lobby.best.id !== undefined
        text: visible ? Texts.get("BINGO_ROOM_AND_PRICE", BingoLook.nameOf(lobby.best), lobby.best.price) : ""
        size: 34
        raised: true
        color: Theme.chips
        x: 96
        y: lobby.floor - 178
        width: 480
    }
    GameButton {
        objectName: "BTN_QuickMatch"
        rank: lobby.best.isDear ? "secondary" : "primary"
        text: Texts.get("BINGO_PLAY_NOW")
        icon: lobby.best.isDear ? "warning" : "play"
        size: 52
        busy: lobby.controller.going !== "" && lobby.controller.going === lobby.best.id
        x: 92
        y: lobby.floor - 124
        width: 440
        height: 96
    }

    CompanyBar {
        companion: lobby.companion
        beyond: lobby.beyond
        y: 956 + lobby.above
    }

    component Place: PlaceTile {
        property int at
        readonly property real share: (lobby.floor - quick.y - 2 * 28) / 3
        x: 1172
        y: quick.y + at * (share + 28)
        width: 704
        height: share - 10
    }
    Place {
        objectName: "BTN_Vip"
        at: 0
        enabled: lobby.vip.id !== undefined
        title: Texts.get("BINGO_VIP")
        note: enabled ? Texts.get("BINGO_ROOM_FROM", BingoLook.nameOf(lobby.vip), lobby.vip.price) : ""
        picture: "room-theatre"
        sign: "crown"
        frame: "#FFC23D"
        foot: "#4E1230"
        isLocked: !enabled || lobby.vip.isLocked
        busy: lobby.controller.going !== "" && lobby.controller.going === lobby.vip.id
    }
    Place {
        objectName: "BTN_SuperVip"
        at: 1
        enabled: lobby.superVip.id !== undefined
        title: Texts.get("BINGO_SUPERVIP")
        note: enabled ? Texts.get("BINGO_ROOM_FROM", BingoLook.nameOf(lobby.superVip), lobby.superVip.price) : ""
        picture: "room-palace"
        sign: "gem"
        frame: "#B493FF"
        foot: "#210D52"
        isLocked: !enabled || lobby.superVip.isLocked
        busy: lobby.controller.going !== "" && lobby.controller.going === lobby.superVip.id
    }
    Place {
        objectName: "BTN_AllRooms"
        at: 2
        title: Texts.get("BINGO_ALL_ROOMS")
        note: lobby.controller.friends > 0 ? Texts.get("BINGO_FRIENDS_PLAY", lobby.controller.friends)
                                           : Texts.get("BINGO_ROOMS_OPEN", lobby.controller.rooms.filter(room => !room.isClosed).length)
        picture: "room-lighthouse"
        frame: "#5AA5FF"
        foot: "#0E1F45"
    }
}
