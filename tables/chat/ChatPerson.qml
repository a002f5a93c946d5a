import QtQuick
import shell

// Somebody to talk to alone: face, name, what was said last, and how much of it is unread.
Pressable {
    id: person

    required property int row
    required property var cell

    objectName: "BTN_ChatPerson"
    onClicked: select(row)

    Plate {
        anchors.fill: parent
        radius: 28
        lip: 5
        line: person.cell.pendingMessages ? 4 : 2
        sink: person.down ? 4 : 0
        surface: Surface {
            light: person.cell.pendingMessages ? "#3F73DC" : "#2C52A8"
            dark: person.cell.pendingMessages ? "#2650AC" : "#24468F"
            rim: person.cell.pendingMessages ? Theme.gold : "#3F66BC"
            edge: Theme.hollow
        }
    }
    UserAvatar {
        userId: person.cell.userID
        userName: person.cell.userName
        avatarUrl: person.cell.avatarUrl
        display: 5
        origin: "CHAT"
        size: 76
        framed: false
        x: 12
        y: 13
    }
    Label {
        text: person.cell.userName
        size: 32
        x: 102
        y: 12
        width: parent.width - x - (count.text ? 76 : 20)
    }
    Label {
        text: person.cell.lastMessage ? person.cell.lastMessage.replace(/\n/g, " ") : Texts.get("PRIVATE_CHAT_PRESS_KEY")
        size: 28
        strong: false
        color: Theme.mist
        fontSizeMode: Text.FixedSize
        x: 102
        y: 54
        width: parent.width - x - (count.text ? 76 : 20)
    }
    Badge {
        id: count
        text: person.cell.pendingMessages || ""
        size: 26
        anchors.right: parent.right
        anchors.rightMargin: 18
        anchors.verticalCenter: parent.verticalCenter
    }
}
