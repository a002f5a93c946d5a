import QtQuick
import shell
import bingo

// The room's chat while its drawer is closed: what was said last, and how much is unread.
Pressable {
    id: chat

    required property BingoCompanion companion

    readonly property var line: companion.chatLine
    readonly property string said: line.key ? Texts.get(line.key, ...line.values) : line.text ? (line.isMine ? Texts.get("NEW_CHAT_YOU_TEXT") : line.name) + ": " + line.text : ""

    objectName: "BTN_BingoChat"
    height: 104

    Plate {
        anchors.fill: parent
        radius: Theme.buttonRadius
        lip: Theme.buttonLip
        line: Theme.rim
        sink: chat.sink
        surface: Surfaces.tool
    }
    Icon {
        name: "chat-circle-dots"
        size: 56
        x: 22
        y: 19 + chat.sink
    }
    Label {
        text: chat.companion.chatTitle
        size: 30
        color: Theme.cream
        x: 96
        y: 12 + chat.sink
        width: parent.width - x - 24
    }
    Label {
        text: chat.said.replace(/\n/g, " ")
        size: 28
        strong: false
        fontSizeMode: Text.FixedSize
        color: Theme.mist
        x: 96
        y: 50 + chat.sink
        width: parent.width - x - 24
    }
    Badge {
        text: !chat.companion.unreadLines ? "" : chat.companion.unreadLines < 99 ? chat.companion.unreadLines : "+99"
        anchors.right: parent.right
        anchors.rightMargin: -6
        y: -14
    }
    FocusRing {
        control: chat
        radius: Theme.buttonRadius + 8
    }
}
