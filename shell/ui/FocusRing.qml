import QtQuick
import shell

// Shows which control the keys reach.
Loader {
    id: ring

    required property Item control
    property real radius: height / 2

    active: control.activeFocus
    anchors.fill: parent
    anchors.margins: -8
    sourceComponent: Flat {
        radius: ring.radius
        color: "transparent"
        line: 4
        borderColor: Theme.isOnPaper(ring.control) ? Theme.sky : Theme.cream
    }
}
