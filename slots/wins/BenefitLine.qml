import QtQuick
import shell

// One of the things that a level brings: its picture, what it is, and how much.
Flat {
    id: benefit

    property string picture
    property string text
    property string value

    height: 80
    radius: 28
    line: 0
    color: Qt.alpha(Theme.dark, 0.42)

    Picture {
        name: benefit.picture
        size: 60
        x: 22
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        text: benefit.text
        size: 36
        x: 104
        width: amount.x - x - 16
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        id: amount
        text: benefit.value
        size: 40
        color: Theme.chips
        x: parent.width - width - 28
        width: Math.min(implicitWidth, 0.45 * parent.width)
        anchors.verticalCenter: parent.verticalCenter
    }
}
