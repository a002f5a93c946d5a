import QtQuick
import engine
import shell
import bingo

Scene {
    FullRoomController { id: full }
    PopupFrame {
        controller: full
        title: Texts.get("ROOM_FULL")
        closable: true

        Words { text: Texts.get("ROOM_IS_FULL", full.seconds) }
        Ring {
            width: 220
            height: 220
            thickness: 20
            value: full.seconds / 15
            color: Theme.sky
            track: Theme.paperEdge
            anchors.horizontalCenter: parent.horizontalCenter
            Label {
                text: full.seconds
                size: 92
                anchors.centerIn: parent
            }
        }
    }
}
