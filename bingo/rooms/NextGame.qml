import QtQuick
import shell
import bingo

// Where the balls are during a match: how long until the next one, and who is here.
Item {
    id: next

    required property BingoRoomController controller

    width: 1290
    height: 290

    Flat {
        x: 200
        y: 28
        width: 930
        height: 122
        radius: 61
        color: "#0A1838"
        line: 6
        borderColor: "#E9A63A"
    }
    Row {
        x: 296
        y: 39
        spacing: 6
        Repeater {
            model: next.controller.faces.length
            UserAvatar {
                id: face
                required property int index
                readonly property var who: next.controller.faces[index] ?? {}
                userId: who.id ?? ""
                userName: who.name ?? ""
                avatarUrl: who.url ?? ""
                origin: "BINGO"
                framed: who.isFriend ?? false
                enabled: who.hasProfile ?? false
                size: 100
                visible: opacity > 0
                opacity: who.id ? 1 : 0
                Behavior on opacity { NumberAnimation { duration: 600 } }
                onUserIdChanged: if (userId) fadeIn.restart()
                NumberAnimation on opacity {
                    id: fadeIn
                    running: false
                    from: 0
                    to: 1
                    duration: 600
                }
                Caption { text: face.userName }
            }
        }
        Label {
            visible: next.controller.others > 0
            text: "+" + Texts.amount(next.controller.others)
            size: 38
            color: Theme.mist
            leftPadding: 12
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Picture {
        name: "lamp-ring"
        size: 300
        x: -8
        y: -8
    }
    Ring {
        x: 42
        y: 42
        width: 200
        height: 200
        thickness: 17
        value: next.controller.share
        color: next.controller.seconds > 10 ? Theme.turn : Theme.danger
        track: Qt.alpha(Theme.track, 0.6)
    }
    Label {
        text: next.controller.seconds >= 0 ? next.controller.seconds : "…"
        size: 96
        raised: true
        color: Theme.cream
        x: 42
        width: 200
        y: 82
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {
        width: name.width + 44
        height: 56
        color: Theme.night
        line: 4
        borderColor: Theme.gold
        x: 142 - width / 2
        y: 240
        Label {
            id: name
            text: Texts.get("NEXT_GAME")
            size: 32
            color: Theme.chips
            width: Math.min(Math.ceil(implicitWidth), 240)
            anchors.centerIn: parent
        }
    }
}
