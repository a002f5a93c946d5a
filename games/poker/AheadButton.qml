import QtQuick
import shell

// Something that is done as soon as it is my turn, if its box is ticked.
Pressable {
    id: box

    property string text
    property bool on: false

    width: 304
    height: 90
    isOnce: true

    Flat {
        anchors.fill: parent
        radius: Theme.buttonRadius
        color: Theme.choice
        line: Theme.rim
        borderColor: box.on ? Theme.turn : Theme.line
        opacity: box.down ? 0.8 : 1
    }
    Icon {
        name: box.on ? "check-circle" : "circle"
        size: 40
        color: box.on ? Theme.turn : Theme.cream
        x: 22
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        text: box.text
        size: 32
        x: 76
        width: parent.width - x - 18
        anchors.verticalCenter: parent.verticalCenter
    }
    FocusRing {
        control: box
        radius: Theme.buttonRadius + 8
    }
}
