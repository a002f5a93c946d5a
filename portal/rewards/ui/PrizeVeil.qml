import QtQuick
import shell

// Darkens the lobby a little more behind a prize that has no panel of its own.
Rectangle {
    anchors.fill: parent
    anchors.margins: -300  // it comes in smaller than the screen
    color: Theme.dark
    opacity: 0.55
}
