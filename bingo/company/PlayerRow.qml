import QtQuick
import shell
import bingo

// Somebody in the room; open, with all that can be done with them.
Pressable {
    id: row

    required property var who
    required property int number
    required property ChatUsersListController deeds

    readonly property bool isOpen: deeds.open === who.id && Boolean(who.id)

    objectName: "BTN_Player"
    onClicked: select(number)

    Plate {
        anchors.fill: parent
        radius: 28
        lip: 5
        line: row.isOpen ? 5 : Theme.rim
        surface: Surface {
            light: row.isOpen ? "#3563C2" : "#2C52A8"
            dark: row.isOpen ? "#1F4088" : "#1B3A7C"
            rim: row.isOpen ? Theme.gold : Theme.line
            edge: Theme.hollow
        }
    }
    UserAvatar {
        userId: row.who.id ?? ""
        userName: row.who.name ?? ""
        avatarUrl: row.who.avatar ?? ""
        display: 5
        origin: "CHAT"
        framed: false
        size: 84
        x: 10
        y: 8
    }
    Flat {
        visible: row.who.isPlaying ?? false
        width: 30
        height: 30
        x: 68
        y: 64
        color: Theme.success
        line: 4
        borderColor: Theme.cream
    }
    Picture {
        id: mark
        visible: row.who.isModerator ?? false
        name: "bell"
        size: 34
        x: 106
        y: 12
    }
    Label {
        text: row.who.name ?? ""
        size: 32
        color: row.who.isMe ? Theme.chips : Theme.cream
        x: mark.visible ? 144 : 108
        y: 9
        width: level.x - x - 8
    }
    Flat {
        id: level
        width: 78
        height: 42
        x: parent.width - width - 14
        y: 12
        color: row.who.level > 60 ? "#9A5BEA" : row.who.level > 30 ? "#E28A1E" : "#27986A"
        line: 0
        Label {
            text: row.who.level ?? ""
            size: 28
            color: "white"
            anchors.centerIn: parent
        }
    }
    Picture {
        name: "chip-gold"
        size: 34
        x: 108
        y: 54
    }
    Label {
        text: Texts.amount(row.who.chips ?? 0)
        size: 29
        color: Theme.chips
        x: 150
        y: 53
    }
    Loader {
        active: row.isOpen
        x: 16
        y: 108
        sourceComponent: Column {
            spacing: 10
            component Deed: IconButton {
                width: (row.width - 32 - 20) / 3
                height: 82
                isOnce: true
            }
            Row {
                spacing: 10
                Deed { objectName: "BTN_ShowProfile"; icon: "user-circle" }
                Deed { objectName: "BTN_AddFriend"; icon: row.deeds.isFriend ? "user-minus" : "user-plus"; enabled: !row.deeds.isUnwanted }
                Deed { objectName: "BTN_PrivateChat"; icon: "chat-circle-dots"; enabled: !row.deeds.isUnwanted }
            }
            Row {
                spacing: 10
                Deed { objectName: "BTN_Like"; icon: "thumbs-up" }
                Deed { objectName: "BTN_Dislike"; icon: "thumbs-down" }
                Deed { objectName: "BTN_BlackList"; icon: row.deeds.isUnwanted ? "prohibit-inset" : "prohibit"; enabled: !row.deeds.isFriend }
            }
            PrimaryButton {
                objectName: "BTN_SendCards"
                text: Texts.get("BINGO_GIVE_CARDS")
                size: 36
                width: row.width - 32
                height: 92
            }
        }
    }
}
