import QtQuick
import engine
import shell

// Holds what lies over a part of a screen without being one: a menu, a drawer. A touch beside that closes it, and so does
// the back key.
Pressable {
    id: area

    property bool open: visible
    default property alias content: fence.data

    KeyFence {
        id: fence
        anchors.fill: parent
        closed: area.open
        onBack: area.clicked()
    }
}
