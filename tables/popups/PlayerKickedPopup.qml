import QtQuick
import shell
import tables

// Over the tables' lobby, for as long as the player may not play.
Curtain {
    id: curtain

    PlayerKickedPopupController { id: kicked }
    open: kicked.isShown

    Panel {
        title: Texts.get("KICKED_TITLE")
        width: 980
        height: 620
        anchors.centerIn: parent
        Column {
            anchors.centerIn: parent
            width: parent.width - 104
            spacing: Theme.tileGap
            Words { text: Texts.get("KICKED_TEXT") }
            Label {
                text: kicked.left
                size: Theme.title
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
