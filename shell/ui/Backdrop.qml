import QtQuick
import shell

// The town at dusk behind every screen, or another picture. `calm` from 0 to 1 darkens it behind content: 0.35 to 0.55.
Item {
    property real calm: 0
    property string picture: "backdrop"

    anchors.fill: parent

    Image {
        anchors.fill: parent
        source: Pictures.named(parent.picture)
        fillMode: Image.PreserveAspectCrop
    }
    Rectangle {
        anchors.fill: parent
        color: Theme.calm
        opacity: parent.calm
    }
}
