import QtQuick
import shell

// Shows how far a Flickable is scrolled down, and drags it there.
Item {
    id: bar

    required property Flickable view

    readonly property real way: Math.max(1, view.contentHeight - view.height)
    readonly property real room: height - thumb.height

    // A list's arrows and keys go by so much.
    readonly property int arrowStep: 100
    function scrollUp() { view.contentY = Math.max(0, view.contentY - arrowStep); }
    function scrollDown() { view.contentY = Math.min(way, view.contentY + arrowStep); }

    width: 16

    Flat {
        anchors.fill: parent
        radius: width / 2
        color: Theme.isOnPaper(bar) ? Theme.paperEdge : Theme.hollow
        opacity: 0.5
    }
    Flat {
        id: thumb
        width: parent.width
        height: Math.max(Theme.control, parent.height * Math.min(1, bar.view.height / Math.max(1, bar.view.contentHeight)))
        y: bar.room * Math.min(1, Math.max(0, bar.view.contentY / bar.way))
        radius: width / 2
        color: {
            if (hand.pressed)
                return Theme.gold;
            return hand.containsMouse ? Theme.sky : Theme.line;
        }
    }
    MouseArea {
        id: hand
        anchors.fill: parent
        anchors.leftMargin: -Theme.gap
        anchors.rightMargin: -Theme.inside
        hoverEnabled: true
        preventStealing: true
        function follow(y) {
            const part = (y - thumb.height / 2) / Math.max(1, bar.room);
            bar.view.contentY = bar.way * Math.min(1, Math.max(0, part));
        }
        onPressed: mouse => follow(mouse.y)
        onPositionChanged: mouse => { if (pressed) follow(mouse.y) }
    }
}
