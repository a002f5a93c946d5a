import QtQuick
import shell
import tables

// Many players in a column at the left edge, where a ring of seats would leave no room for the board: seats as
// TableSeat.qml has them, of which these show name, points, color (of their chips) and won. Whoever comes slides in, and
// out again; two who change places do both. More than fit are scrolled, and back to the top when somebody has won.
ListView {
    id: column

    property var seats: []
    property int rowHeight: 86
    property string restedOn         // on whose row a mouse has moved last, and still lies: their id
    readonly property bool hasWinners: seats.some(seat => seat.won > 0)
    readonly property ListModel people: ListModel {}

    function sync() {
        const ids = seats.filter(seat => seat.id).map(seat => seat.id);
        for (let i = people.count - 1; i >= 0; --i) {
            if (!ids.includes(people.get(i).who))
                people.remove(i);
        }
        ids.forEach((who, i) => {
            let at = i;
            while (at < people.count && people.get(at).who !== who)
                ++at;
            if (at === people.count) {
                people.insert(i, { who: who });
            } else if (at > i) {
                people.move(at, i, 1);
                if (at > i + 1)
                    people.move(i + 1, at, 1);
            }
        });
        if (!model && people.count > 0)
            model = people;  // those who were here before just sit there
    }

    width: 296
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentHeight > height
    clip: interactive
    onSeatsChanged: sync()
    Component.onCompleted: sync()
    onHasWinnersChanged: {
        if (hasWinners)
            toTop.start();
    }
    NumberAnimation {
        id: toTop
        target: column
        property: "contentY"
        to: column.originY
        duration: 250
        easing.type: Easing.OutQuad
    }

    add: Transition {
        NumberAnimation {
            property: "x"
            from: -300
            to: 0
            duration: 250
            easing.type: Easing.OutQuad
        }
    }
    remove: Transition {
        NumberAnimation {
            property: "x"
            to: -300
            duration: 250
            easing.type: Easing.OutQuad
        }
    }
    move: Transition {
        id: moving
        SequentialAnimation {
            NumberAnimation {
                property: "x"
                to: -300
                duration: 250
                easing.type: Easing.OutQuad
            }
            PropertyAction {
                property: "y"
                value: moving.ViewTransition.destination.y
            }
            NumberAnimation {
                property: "x"
                to: 0
                duration: 250
                easing.type: Easing.OutQuad
            }
        }
    }
    displaced: Transition {
        NumberAnimation {
            property: "x"  // it may have been sliding in
            to: 0
            duration: 100
        }
        NumberAnimation {
            property: "y"
            duration: 200
            easing.type: Easing.OutQuad
        }
    }

    delegate: Pressable {
        id: row
        required property string who
        readonly property var now: column.seats.find(one => one.id === who)
        property var seat: ({})  // the last that was known: whoever leaves is still seen sliding out
        readonly property bool hasWon: seat.won > 0

        objectName: "SEAT_" + seat.position
        width: 284
        height: column.rowHeight
        onNowChanged: {
            if (now)
                seat = now;
        }
        Component.onCompleted: seat = now ?? {}
        Plate {
            width: parent.width
            height: parent.height - 6
            radius: 28
            lip: 4
            line: Theme.rim
            surface: Surface {
                light: row.hasWon ? "#2FA36F" : "#2C52A8"
                dark: row.hasWon ? "#146B47" : "#17326F"
                rim: row.hasWon ? Theme.turn : Theme.line
                edge: Theme.hollow
            }
            FocusRing {
                control: row
                radius: 34
            }
        }
        Face {
            x: 8
            y: 5
            size: parent.height - 20
            face: row.seat
            framed: false
        }
        Ring {
            visible: Boolean(row.seat.color)
            x: 10
            y: 7
            width: parent.height - 24
            height: width
            thickness: 6
            color: row.seat.color ? row.seat.color : "white"
        }
        Label {
            text: row.seat.name ?? ""
            size: 28
            color: Theme.cream
            x: parent.height - 2
            y: 4
            width: parent.width - x - 16 - (mute.visible ? 48 : 0)
        }
        Row {
            visible: row.hasWon || row.seat.points !== undefined
            x: parent.height - 4
            y: 36
            spacing: 6
            Picture {
                name: row.hasWon ? "chip-gold" : row.seat.picture || "chip-gold"
                size: 30
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                readonly property real chips: row.hasWon ? row.seat.won : row.seat.points ?? 0
                text: (row.hasWon ? "+ " : "") + (chips < 1e8 ? Texts.amount(chips) : Texts.shortAmount(chips))
                size: 28
                color: Theme.chips
            }
        }
        Item {  // what they feel
            x: 140
            y: -8
            scale: 0.8
            transformOrigin: Item.TopLeft
            Bubble {
                picture: row.seat.feels ?? ""
                tail: "left"
            }
        }
        IconButton {  // their emoji come to me no more; another press lets them
            id: mute
            objectName: "BTN_Mute_" + row.seat.position
            visible: Boolean(row.seat.isMuted) || Boolean(row.seat.feels)
            icon: row.seat.isMuted ? "speaker-slash" : "speaker-high"
            width: 64
            height: 64
            x: parent.width - width + 2
            y: (parent.height - 6 - height) / 2
        }
        HoverHandler {
            property point came  // where the mouse was when it came upon the row, or the row below the mouse
            onHoveredChanged: {
                came = point.scenePosition;
                if (!hovered && column.restedOn === row.who)
                    column.restedOn = "";
            }
            onPointChanged: {
                if (hovered && (point.scenePosition.x !== came.x || point.scenePosition.y !== came.y))
                    column.restedOn = row.who;
            }
        }
    }
}
