import QtQuick
import shell

// Shows which control the keys reach.
Rectangle {
    required property Item control

    visible: control.activeFocus
    anchors.fill: parent
    anchors.margins: -8
    color: "transparent"
    border.width: 4
    border.color: Theme.isOnPaper(control) ? Theme.sky : Theme.cream
}
