import QtQuick
import engine
import shell
import tables

// The chat beside a table or a room: a drawer at the right edge. A touch outside closes it.
Scene {
    ChatController { id: chat }
    ChatBanMessageComponent { id: ban }

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: chat.isOut && !chat.givesWay ? 0.42 : 0
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: 400 }
        }
        Control {  // until it is light again: a touch that was meant for it does nothing in the game
            id: outside
            objectName: "BTN_HideChat"
            visible: chat.isOut
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                onClicked: outside.press()
            }
        }
    }
    ChatHandle {
        visible: chat.isInRoom && !chat.isOut && chat.tabs.length > 0
        title: chat.tabs[0]?.title ?? ""
        line: chat.lastLine
        unread: chat.unread
        x: parent.width - Fit.right - Theme.chatWidth + 12
        y: 13
        width: Theme.chatWidth - 40
    }
    ChatBubble {
        line: chat.bubble
        x: parent.width - Fit.right - (chat.isOut ? Theme.chatWidth + 16 : 254) - width
        y: 24
    }
    Item {  // a touch beside it is one in the game, whose gear lies there
        visible: chat.isOut && chat.givesWay
        scale: Math.min(1, (parent.width - drawer.width) / 1920)
        x: drawer.x
        CloseButton {
            objectName: "BTN_HideChat"
            x: -width - 28
            y: 24
        }
    }
    ChatDrawer {
        id: drawer
        chat: chat
        ban: ban
        width: Theme.chatWidth + Fit.right
        height: parent.height - Fit.keyboardHeight
        x: chat.isOut ? parent.width - width : parent.width + 40  // with its shadow
        visible: x < parent.width + 40
        Behavior on x {
            NumberAnimation {
                duration: 250
                easing.type: Easing.OutCubic
            }
        }
    }
}
