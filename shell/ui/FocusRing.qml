import QtQuick
import shell

// Shows which control the keys reach.
Flat {
    required property Item control

    visible: control.activeFocus
    anchors.fill: parent
    anchors.margins: -8
    color: "transparent"
    line: 4
    borderColor: Theme.isOnPaper(control) ? Theme.sky : Theme.cream
}
