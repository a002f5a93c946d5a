import QtQuick
import shell

// A table is being looked for. Nothing below can be touched meanwhile.
Item {
    id: view

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: Theme.popupShade
    }
    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
    }
    Loader {
        active: view.visible
        anchors.centerIn: parent
        sourceComponent: Panel {
            width: 780
            height: 420
            Spinner {
                color: Theme.ink
                width: 120
                height: 120
                x: (parent.width - width) / 2
                y: 72
            }
            Title {
                text: Texts.get("WAITING")
                size: 52
                color: Theme.ink
                raised: false
                y: 218
                width: parent.width
            }
            Label {
                text: Texts.get("WAITING_PLAYERS")
                color: Theme.inkSoft
                y: 300
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
