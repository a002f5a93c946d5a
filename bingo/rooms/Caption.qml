import QtQuick
import engine
import shell
import bingo

// Says what a control does when the pointer rests on it for a second: a small box with an arrow below the control, or
// above it near the screen's lower edge; or above a part of it, where all around is to be read. Put it into the control.
// After a press it is silent until the pointer has left: it would read like a receipt. What `isTold` is said without a
// pointer.
Item {
    id: caption

    property string text
    readonly property Item control: parent
    property Item part
    property bool isTold: false
    property bool isPressed: false  // since the pointer has come
    readonly property bool isDown: control.down ?? false
    readonly property bool isDue: rest.hovered && text !== "" && control.enabled && !isPressed

    anchors.fill: parent
    onIsDownChanged: {
        if (isDown)
            isPressed = true;
    }
    onIsDueChanged: {
        wait.stop();
        box.isAwaited = false;
        if (isDue)
            wait.start();
    }

    HoverHandler {
        id: rest
        parent: caption.control
        onHoveredChanged: caption.isPressed = false
    }
    Timer {
        id: wait
        interval: 1000
        onTriggered: box.isAwaited = true
    }
    Loader {
        id: box
        property bool isAwaited: false
        active: isAwaited || (caption.isTold && caption.visible)
        sourceComponent: Item {
            id: bubble

            // Over all that the screen shows, whatever the control lies in
            readonly property Item screen: {
                let root = caption;
                while (root.parent && !(root instanceof Scene))
                    root = root.parent;
                return root;
            }
            readonly property Item spot: caption.part ?? caption
            readonly property point at: spot.mapToItem(screen, spot.width / 2, 0)
            readonly property bool isAbove: caption.part !== null || at.y + spot.height > screen.height - 128
            readonly property int margin: 10

            parent: screen
            z: 100
            width: words.width + 2 * Theme.gap
            height: 52
            x: Math.max(margin, Math.min(screen.width - width - margin, at.x - width / 2))
            y: isAbove ? at.y - height - 6 : at.y + caption.height + 16
            Rectangle {
                width: 24
                height: 24
                rotation: 45
                antialiasing: true
                color: Theme.cream
                x: bubble.at.x - bubble.x - width / 2
                y: bubble.isAbove ? parent.height - 18 : -10
            }
            Flat {
                anchors.fill: parent
                radius: 18
                color: Theme.cream
                line: 0
            }
            Label {
                id: words
                objectName: "TXT_Tip"
                text: caption.text
                size: Theme.least
                color: Theme.ink
                anchors.centerIn: parent
            }
        }
    }
}
