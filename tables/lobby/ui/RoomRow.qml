import QtQuick
import shell
import tables

// A room to enter: name, how many play, and the friends among them. VIP rooms are gold and come last.
Pressable {
    id: row

    required property var room  // title, name, isVip, players, lowest, highest, friends; if it is but a table: seats, stakes
    required property int index

    readonly property bool isFull: room.seats > 0 && room.players >= room.seats

    width: 1180
    height: 116
    enabled: !isFull

    readonly property var pictures: ({ROOM_CASUALS: "sailboat", ROOM_BEGINNERS: "orange", ROOM_FRIENDS: "parrot", ROOM_VETERANS: "star",
                                      ROOM_MILLIONAIRES: "gem", ROOM_VIP: "crown"})

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 7
        line: 3
        sink: row.sink
        surface: row.room.isVip ? Surfaces.amber : Surfaces.tool
    }
    Flat {
        x: 16
        y: 12
        width: 84
        height: 84
        radius: 24
        color: Qt.alpha(Theme.dark, 0.3)
        line: 0
        Picture {
            name: row.room.isVip ? "crown" : row.pictures[row.room.title] ?? "party"
            size: 68
            anchors.centerIn: parent
        }
    }
    Label {
        text: Texts.getOr(row.room.title, row.room.name)
        size: 40
        raised: true
        color: Theme.cream
        x: 124
        y: stakes.visible ? 10 : 30
        width: 420
    }
    Row {
        id: stakes
        visible: row.room.highest > 0 || row.room.stakes
        x: 124
        y: 62
        spacing: 8
        Picture {
            name: row.room.isVip ? "chip-violet" : "chip-gold"
            size: 32
        }
        Label {
            text: row.room.stakes ? Texts.get(row.room.stakes) : row.room.lowest < row.room.highest ? Texts.get("BET_INTERVAL", row.room.lowest, row.room.highest)
                : Texts.amount(row.room.highest)
            size: 28
            color: row.room.isVip ? Theme.cream : Theme.chips
        }
    }
    Row {
        id: faces
        x: 560
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -4
        spacing: -20
        Repeater {
            model: Math.min(row.room.friends.length, 3)
            Face {
                required property int index
                face: row.room.friends[index]
                size: 72
                framed: false
            }
        }
    }
    Label {
        visible: row.room.friends.length > 0
        text: row.room.friends.length > 1 ? Texts.get("ROOMS_PLAYING_N_FRIENDS", row.room.friends.length)
            : Texts.get("ROOMS_PLAYING_1_FRIENDS", row.room.friends[0]?.name ?? "")
        size: 28
        color: Theme.cream
        x: 560 + faces.width + 14
        width: 930 - x
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -4
    }
    Icon {
        name: "users"
        size: 44
        x: 940
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -4
    }
    Label {
        text: Texts.amount(row.room.players) + (row.room.seats ? " / " + Texts.amount(row.room.seats) : "")
        size: 38
        color: Theme.cream
        x: 994
        width: 110
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -4
    }
    Icon {
        visible: !row.isFull
        name: "caret-right"
        size: 46
        x: parent.width - width - 20
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -4
    }
    FocusRing {
        control: row
        radius: 40
    }
}
