import QtQuick
import engine
import shell

// The base of screens over a machine: they fade in and out, and no touch goes through them.
MachinePiece {
    id: screen

    property bool leaving: false
    property real shade: 0.66
    property bool isAutomatic: false  // nobody may be there to choose
    property alias fence: body
    default property alias content: body.data

    opacity: leaving ? 0 : 1
    Behavior on opacity {
        NumberAnimation { duration: 220 }
    }

    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
    }
    Rectangle {
        anchors.fill: parent
        anchors.margins: -700  // a window may be wider
        color: Theme.dark
        opacity: screen.shade
    }
    KeyFence {
        id: body
        anchors.fill: parent
    }
}
