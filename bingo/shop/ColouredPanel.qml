import QtQuick
import shell
import bingo

// A panel in the colours of a room, below a heading.
Item {
    id: panel

    property var look: BingoLook.normal
    property string title
    default property alias content: body.data

    Shadow { drop: 18 }
    Plate {
        anchors.fill: parent
        radius: Theme.panelRadius
        lip: Theme.panelLip
        line: 5
        surface: panel.look.cloth
    }
    Item {
        width: parent.width
        height: 126
        clip: true
        Plate {
            width: parent.width
            height: 240
            radius: Theme.panelRadius
            line: 5
            surface: panel.look.head
        }
    }
    Title {
        text: panel.title
        color: Theme.cream
        x: 96
        y: 26
        width: parent.width - 192
    }
    MouseArea { anchors.fill: parent }  // a tap on the panel is not one beside it
    Item {
        id: body
        anchors.fill: parent
    }
    CloseButton {
        id: cross
        x: parent.width - 70
        y: -26
    }
    function close() {
        cross.clicked();
    }
}
