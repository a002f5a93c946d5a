import QtQuick
import shell

// Dims what it lies over and keeps touches from it, while something is on its way.
Rectangle {
    anchors.fill: parent
    color: Theme.dark
    opacity: 0.5
    MouseArea { anchors.fill: parent }
}
