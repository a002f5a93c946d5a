import QtQuick
import shell

// What somebody says or feels. Its tail points "down", to the "left" or to the "right".
Item {
    id: bubble

    property string text
    property string picture
    property string tail: "down"
    property bool atRight: false  // of the screen: one with its tail down grows to the left
    property int longest: 420

    readonly property bool isSeen: Boolean(text || picture)

    width: picture ? 112 : words.width + 52
    height: picture ? 104 : words.height + 26
    visible: scale > 0
    scale: isSeen ? 1 : 0
    transformOrigin: tail === "down" ? (atRight ? Item.BottomRight : Item.BottomLeft) : tail === "left" ? Item.Left : Item.Right
    Behavior on scale {
        NumberAnimation {
            duration: 300
            easing.type: bubble.isSeen ? Easing.OutBack : Easing.InBack
        }
    }

    Shadow {
        drop: 6
        opacity: 0.35
    }
    Picture {
        visible: bubble.tail === "down"
        name: "bubble-tail-down"
        width: 36
        height: 28
        mirror: bubble.atRight
        x: mirror ? parent.width - 30 - width : 30
        y: parent.height - 4
    }
    Picture {
        visible: bubble.tail !== "down"
        name: "bubble-tail"
        width: 28
        height: 36
        mirror: bubble.tail === "right"
        x: mirror ? parent.width - 5 : 5 - width
        y: Math.min(parent.height * 0.4, 40)
    }
    Flat {
        anchors.fill: parent
        radius: Math.min(32, height / 2)
        color: Theme.cream
    }
    Label {
        id: words
        text: bubble.text
        size: 32
        color: Theme.ink
        width: Math.min(implicitWidth, bubble.longest)
        wrapMode: Text.Wrap
        anchors.centerIn: parent
    }
    Picture {
        name: bubble.picture
        size: 82
        anchors.centerIn: parent
    }
}
