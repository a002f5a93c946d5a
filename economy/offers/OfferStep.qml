import QtQuick
import shell

// A part of the picture that explains the offers: what the player does, and what comes of it.
Item {
    id: step

    property string picture
    property int number
    property string text

    width: 420
    height: 520

    Picture {
        name: "glow"
        size: 420
        opacity: 0.8
    }
    Picture {
        name: step.picture
        size: 240
        x: 90
        y: 70
    }
    Flat {
        width: 84
        height: 84
        x: 48
        y: 36
        color: Theme.gold
        line: 5
        borderColor: Theme.goldRim
        Label {
            text: step.number
            size: 52
            color: Theme.ink
            anchors.centerIn: parent
        }
    }
    Label {
        text: step.text
        size: 42
        raised: true
        color: Theme.cream
        y: 346
        width: parent.width
        wrapMode: Text.WordWrap
        horizontalAlignment: Text.AlignHCenter
    }
}
