import QtQuick
import engine
import shell
import portal
import tables

// What every table shares: the town, the cloth, the tools in the corners, the pot, the seats around the rim, and all
// that its controller decides by itself. A game puts its own pieces into it; they lie on the cloth, below the seats.
Item {
    id: frame

    required property TableController controller
    property string cloth: "green"  // green: cards; blue: poker and dominoes; wine: casino
    property string town: "backdrop"  // the picture around the table
    property bool isOpen: false     // others may sit down at any time: free seats say so
    property var places: SeatPlaces.around(controller.seats.length)
    property bool oval: true        // false: the game brings a board of its own
    property bool soundBelow: true  // the sound's button: below the gear, or left of the chat
    property int potX: 960
    property int potY: 262
    property bool hasNotice: true   // false: the game has its own place for it
    property int noticeX: 960  // its middle
    property int noticeY: 640
    property point nameAt: Qt.point(30, 130)  // of the table's name
    default property alias content: board.data
    property alias actions: actionColumn.data
    property alias tools: toolRow.data    // small tools above the actions: the order of my hand
    property alias overlays: above.data   // over everything but the reconnection

    // Something needs the player's whole attention: it covers the portal's bar, too.
    readonly property bool isCovered: invites.visible || Array.from(above.children).some(item => item instanceof KeyFence && item.visible)

    // At so many points one is out; 0 where points are won.
    readonly property int limit: {
        const seat = controller.seats[0];
        return seat?.of && !seat.picture ? seat.of : 0;
    }

    readonly property Item corner: cornerButtons
    readonly property alias isChatOut: chatPlace.isOut

    // Units of a wider window beside the table.
    readonly property real side: stage.x

    // The chat's drawer takes its part of the screen, and all of the table stays beside it.
    property real drawer: chatPlace.isOut ? Theme.chatWidth + Fit.right : 0
    readonly property real free: Math.max(1, (parent?.width ?? 1920) - drawer)

    Behavior on drawer {
        NumberAnimation {
            duration: 250
            easing.type: Easing.OutCubic
        }
    }
    transformOrigin: Item.TopLeft
    scale: Math.min(1, free / 1920)
    width: free / scale
    height: (parent?.height ?? 1080) / scale

    Component.onCompleted: {
        if (frame.parent instanceof Scene)  // and not a test's stand-in
            frame.parent.level = Levels.place;  // below the portal's bar, which the player can draw out
    }
    Binding {
        target: frame.parent
        property: "z"
        value: Levels.curtain
        when: frame.isCovered && frame.parent instanceof Scene
    }
    ChatCreatorAndDestroyerComponent { id: chatPlace }
    MouseArea {  // the top bar may lie below, unseen
        anchors.fill: parent
        onWheel: wheel => wheel.accepted = true
    }
    Item {  // goes on below the drawer
        width: parent.width + frame.drawer / frame.scale
        height: parent.height
        Backdrop {
            calm: 0.3
            picture: frame.town
        }
        Lights {}
    }
    Item {
        id: stage
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Picture {
            visible: frame.oval
            name: frame.oval ? "table-" + frame.cloth : ""
            x: 80
            y: 34
            width: 1760
            height: 900
        }
        Item {
            id: board
            anchors.fill: parent
        }
        PotPlate {  // while players gather it grows beside the rules
            visible: frame.controller.pot > 0
            amount: Texts.amount(frame.controller.pot)
            isVip: frame.controller.isVip
            x: (frame.controller.isWaiting ? 420 : frame.potX) - width / 2
            y: frame.controller.isWaiting ? 250 : frame.potY
        }
        Repeater {
            model: frame.controller.sides.length
            TeamBoard {
                required property int index
                readonly property var of: frame.controller.sides[index]
                ours: index === 0
                readonly property string side: frame.controller.isWatching ? "" : Texts.get(ours ? "TEAM_US" : "TEAM_THEM")
                name: [side, of.ofRounds ? of.rounds + "/" + of.ofRounds : ""].filter(Boolean).join(" · ")
                points: Texts.amount(of.points)
                target: of.of ? Texts.amount(of.of) : ""
                faces: of.faces
                x: ours ? 284 : 1314  // right of the top bar's handle
                y: 26
            }
        }
        Repeater {
            model: frame.places.length  // a number: a list would make all seats anew at each change
            Item {
                id: place
                required property int index
                readonly property var seat: frame.controller.seats[index] ?? {}
                readonly property bool isFree: !seat.id
                x: frame.places[index].x
                y: frame.places[index].y
                width: 250
                height: 232

                TableSeat {
                    visible: !place.isFree
                    table: frame.controller
                    position: place.seat.position ?? place.index
                    seat: place.seat
                    onLeft: place.x > 1300
                    besideTop: place.y < 300
                    waits: !inTurn && frame.controller.turn >= 0 && frame.controller.seats.some(seat => seat.inTurn)
                }
                FreeSeat {
                    objectName: "BTN_Invite_" + (place.seat.position ?? place.index)
                    visible: place.isFree && (frame.controller.isWaiting || frame.isOpen) && !frame.controller.isWatching
                    text: Texts.get(frame.controller.isPrivate ? "INVITE_FRIEND" : "SEARCHING_PLAYERS")
                    sideColor: place.seat.side === "rival" ? "#FF9DA8" : place.seat.side === "ally" ? "#8DC1FF" : "#8FE8BB"
                    lit: invites.isOpen && invites.position === place.seat.position
                }
                Bubble {  // whether the invitation went out
                    text: !invites.isOpen && invites.toldPosition === (place.seat.position ?? -1) && invites.told ? Texts.get(invites.told) : ""
                    tail: place.y >= 300 ? "down" : place.x > 1300 ? "right" : "left"
                    atRight: place.x > 1300
                    x: place.y >= 300 ? (atRight ? 240 - width : 10) : place.x > 1300 ? 20 - width : 230
                    y: place.y >= 300 ? -height - 16 : 4
                }
            }
        }
        Pill {
            readonly property var line: frame.controller.notice
            visible: frame.hasNotice && Boolean(line.key)
            text: line.key ? Texts.get(line.key, ...line.values) : ""
            color: Qt.alpha(Theme.dark, 0.62)
            x: frame.noticeX - width / 2
            y: frame.noticeY
        }
        Row {
            id: toolRow
            visible: !frame.controller.isWatching
            x: 1884 - width
            y: 706
            spacing: 18
        }
        Column {
            id: actionColumn
            visible: !frame.controller.isWatching
            x: 1580
            width: 304
            spacing: 22
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 30
        }
        PrimaryButton {
            objectName: "BTN_Invite"

            // Each free seat has a button of its own.
            readonly property bool isOverSeat: frame.places.some(place => place.x + 250 > x && place.y + 232 > y)

            visible: frame.controller.isWaiting && frame.controller.isPrivate && !frame.controller.isWatching && !isOverSeat && frame.controller.seats.some(seat => !seat.id)
            text: Texts.get("INVITE_FRIEND")
            width: 304
            x: 1580
            y: parent.height - height - 30
        }
        RulesCard {
            controller: frame.controller
            visible: frame.controller.isWaiting
            x: 600
            y: 280
        }
        Spinner {  // on a slow line, until the first picture of the table is there
            visible: frame.controller.seats.length === 0
            size: 96
            x: 960 - width / 2
            y: 508 - height / 2
            SequentialAnimation on opacity {
                PropertyAction { value: 0 }
                PauseAnimation { duration: 700 }
                NumberAnimation { to: 1; duration: 200 }
            }
        }
        EmojiButton {
            visible: !frame.controller.isWatching && frame.places.length > 0
            x: (frame.places[0]?.x ?? 0) + 186
            y: (frame.places[0]?.y ?? 0) + 8
        }
    }

    HomeButton { z: waiting.visible ? 1 : 0 }  // nobody must wait for a line to come back
    CornerButtons {
        id: cornerButtons
        controller: frame.controller
        margin: Math.max(0, Fit.right - frame.drawer) + 28  // the drawer keeps clear of the edge for both
        soundBelow: frame.soundBelow
        hasGear: !chatPlace.isOut  // the drawer's cross lies there
        IconButton {
            objectName: "BTN_Chat"
            visible: chatPlace.hasChat
            icon: "chat-circle-dots"
            badge: !frame.controller.unread ? "" : frame.controller.unread < 99 ? frame.controller.unread : "+99"
        }
    }
    Label {
        text: frame.controller.tableName + (frame.controller.isPrivate ? " · " + Texts.get("PRIVATE_TABLE") : "") + (frame.limit ? "\n" + Texts.get("POINTS_OUT", frame.limit) : "")
        size: Theme.least
        strong: false
        color: Theme.mist
        x: Fit.left + frame.nameAt.x
        y: frame.nameAt.y
        width: 250
    }

    Item {
        id: above
        anchors.fill: parent
    }
    InvitePanel { id: invites }
    WaitBar { id: waiting }
}
