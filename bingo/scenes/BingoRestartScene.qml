import QtQuick
import engine
import shell
import bingo

Scene {
    BingoRestartController { id: restart }
    PopupFrame {
        controller: restart
        title: Texts.get("SERVER_DOWN_START_01")

        Words { text: Texts.get("SERVER_DOWN_START_02", restart.seconds) }
        Ring {
            width: 220
            height: 220
            thickness: 20
            value: restart.seconds / restart.most
            color: Theme.sky
            track: Theme.paperEdge
            anchors.horizontalCenter: parent.horizontalCenter
            Label {
                text: restart.seconds
                size: 92
                anchors.centerIn: parent
            }
        }
    }
}
