import QtQuick
import shell
import tables

// A player at a table. `seat` comes from the controller:
//   id, name, avatar, tint     who it is; without an id the seat is free
//   side ("ally", "rival"), color (of pawns)
//   points, of, picture        "38 / 100" with a star; nothing if there are none
//   held, heldPicture          how many cards or tiles they hold
//   mark, deed, deedColor      a picture on a disc; what they did last
//   inTurn, isAway, isAsleep, isOut, isMuted, shines (how often they have won something)
//   line {key, values}, chat, feels   what they say: the game's words, their own, an emoji
Item {
    id: view

    property var seat: ({})
    property int position: 0
    property TableController table
    property bool onLeft: false     // at the right edge, marks lie on the left
    property bool besideTop: false  // at the upper edge, a bubble has no room above
    property bool waits: false      // somebody else is in turn

    readonly property bool inTurn: seat.inTurn ?? false
    readonly property real shade: seat.isOut ? 0.6 : waits ? 0.12 : 0
    readonly property bool hasPoints: seat.points !== undefined
    readonly property color sideColor: seat.color ? seat.color : seat.side === "ally" ? "#5AA5FF" : seat.side === "rival" ? "#FF7A6E" : Theme.line

    readonly property int shines: seat.shines ?? 0

    // Chips that come are counted up.
    readonly property real points: seat.points ?? 0
    property real counted: points
    Behavior on counted {
        enabled: targetValue > view.counted && view.counted > 0 && view.seat.picture === "chip-gold"
        ParallelAnimation {
            NumberAnimation { duration: 300 }
            SequentialAnimation {
                NumberAnimation {
                    target: score
                    property: "scale"
                    to: 1.2
                    duration: 300
                    easing.type: Easing.OutQuart
                }
                NumberAnimation {
                    target: score
                    property: "scale"
                    to: 1
                    duration: 300
                    easing.type: Easing.OutQuart
                }
            }
        }
    }

    // Time left, from 1 to 0.
    readonly property real clock: seconds > 0 ? countdown.rest / seconds : 1
    readonly property int turnOf: inTurn ? table?.turn ?? -1 : -1
    readonly property real seconds: table?.turnSeconds ?? 0
    readonly property int secondsLeft: Math.ceil(countdown.rest)

    function startClock() {
        countdown.begin(turnOf < 0 ? 0 : table.turnLeft);
    }

    width: 250
    height: 232
    onTurnOfChanged: startClock()
    onShinesChanged: {
        if (shines === 0)
            return;
        flashing.restart();
        stars.burst(14);
    }
    Component.onCompleted: startClock()
    Countdown { id: countdown }

    AvatarDisplayOnceComponent {
        id: photo
        userId: view.seat.id ?? ""
        userName: view.seat.name ?? ""
        avatarUrl: view.seat.isAway ? "" : view.seat.avatar ?? ""
        display: 5
        origin: "INGAME"
    }

    Picture {
        visible: view.inTurn
        name: "glow"
        size: 330
        opacity: 0.55
        anchors.centerIn: face
    }
    Pressable {
        id: face
        objectName: "SEAT_" + view.position
        width: 148
        height: width
        anchors.horizontalCenter: parent.horizontalCenter
        Avatar {
            picture: view.seat.isAway ? "robot" : photo.standIn
            photo: photo.photo
            tint: view.seat.tint ?? Theme.sky
            turn: view.inTurn ? view.clock : -1
            size: 148
            framed: false
        }
        FocusRing {
            control: face
            radius: height / 2
        }
    }
    Picture {
        id: flash
        name: "glow"
        size: 420
        opacity: 0
        anchors.centerIn: face
        NumberAnimation on opacity {
            id: flashing
            running: false
            from: 1
            to: 0
            duration: 700
            easing.type: Easing.InQuad
        }
    }
    UiParticles {
        id: stars
        anchors.centerIn: face
        pictures: ["star"]
        size: 44
        speed: 420
        spread: 180
        gravity: 500
        life: 0.9
    }
    Ring {
        visible: Boolean(view.seat.side || view.seat.color) && !view.inTurn
        anchors.fill: face
        anchors.margins: 4
        thickness: 10
        color: view.sideColor
    }
    Plate {
        y: 132
        width: parent.width
        height: 98
        radius: 26
        lip: 5
        line: view.inTurn ? 4 : Theme.rim
        surface: Surface {
            light: view.seat.side === "rival" ? "#8A2F55" : "#2C52A8"
            dark: view.seat.side === "rival" ? "#551B3C" : "#17326F"
            rim: view.inTurn ? Theme.turn : view.sideColor
            edge: Theme.hollow
        }
    }
    Label {
        text: view.seat.name ?? ""
        size: view.hasPoints ? 30 : 34
        color: Theme.cream
        x: 14
        y: view.hasPoints ? 137 : 154
        width: parent.width - 2 * x
        height: 42
        verticalAlignment: Text.AlignVCenter
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        visible: view.hasPoints
        y: 178
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 8
        Picture {
            visible: name
            name: view.seat.picture ?? ""
            size: 34
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            id: score
            text: !view.hasPoints ? "" : (Math.fround(view.counted) < 1e8 ? Texts.amount(Math.round(view.counted)) : Texts.shortAmount(view.counted)) + (view.seat.of ? " / " + Texts.amount(view.seat.of) : "")
            size: 30
            color: Theme.chips
        }
    }
    Flat {
        visible: view.shade > 0
        anchors.fill: face
        color: Qt.alpha(Theme.night, view.shade)
        line: 0
    }
    Flat {
        visible: view.shade > 0
        y: 132
        width: parent.width
        height: 98
        radius: 26
        color: Qt.alpha(Theme.night, view.shade)
        line: 0
    }
    Flat {  // so that they can be read on any photo
        visible: lastSeconds.visible
        anchors.fill: face
        anchors.margins: 14
        color: Qt.alpha(Theme.night, 0.55)
        line: 0
    }
    Label {
        id: lastSeconds
        visible: view.inTurn && view.seconds > 0 && view.seat.isMe && view.secondsLeft <= 5
        text: view.secondsLeft
        size: 84
        raised: true
        color: Theme.cream
        anchors.centerIn: face
    }
    Item {
        visible: (view.seat.held ?? -1) >= 0
        x: view.onLeft ? 8 : 184
        y: 48
        width: 58
        height: 82
        Picture {
            name: view.seat.heldPicture ?? ""
            width: 62
            height: 88
            rotation: view.onLeft ? -8 : 8
            antialiasing: true
        }
        Label {
            text: view.seat.held ?? ""
            size: 36
            raised: true
            color: Theme.cream
            width: 62
            height: 86
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Flat {
        visible: Boolean(view.seat.mark)
        width: 66
        height: width
        x: view.onLeft ? 184 : 0
        y: 74
        color: Theme.cream
        line: 4
        borderColor: Theme.gold
        Picture {
            name: view.seat.mark ?? ""
            size: 46
            anchors.centerIn: parent
        }
    }
    Flat {
        visible: Boolean(view.seat.deed)
        width: deed.implicitWidth + 36
        height: 46
        color: view.seat.deedColor ? view.seat.deedColor : Theme.sky
        line: 3
        borderColor: Theme.cream
        anchors.horizontalCenter: parent.horizontalCenter
        y: view.seat.isMe ? -54 : 216  // I sit at the lower edge
        Label {
            id: deed
            text: view.seat.deed ? Texts.get(view.seat.deed) : ""
            size: 28
            color: view.seat.deedColor ? Theme.ink : Theme.cream
            anchors.centerIn: parent
        }
    }
    Icon {
        visible: view.seat.isAsleep ?? false
        name: "moon-stars"
        size: 56
        color: Theme.chips
        anchors.right: face.right
        anchors.top: face.top
    }
    IconButton {  // their emoji come to me no more; another press lets them
        objectName: "BTN_Mute_" + view.position
        visible: !view.seat.isMe && (view.seat.isMuted || Boolean(view.seat.feels))
        icon: view.seat.isMuted ? "speaker-slash" : "speaker-high"
        width: 64
        height: 64
        scale: 0.9
        x: view.onLeft ? parent.width - 48 : -16
        y: 4
    }
    Bubble {
        text: view.seat.chat ? view.seat.chat : view.seat.line ? Texts.get(view.seat.line.key, ...view.seat.line.values) : ""
        picture: view.seat.feels ?? ""
        tail: !view.besideTop ? "down" : view.onLeft ? "right" : "left"
        atRight: view.onLeft
        x: !view.besideTop ? (atRight ? 240 - width : 10) : view.onLeft ? 20 - width : 230
        y: view.besideTop ? (picture ? -4 : 4) : -height - 16
    }
}
