import QtQuick
import engine
import shell

// What a player can touch, by finger, mouse or key. The controls built on it draw its look and
// tell the screen's code what it means.
Control {
    id: touchable

    property bool busy: false  // waits for an answer: looks so and takes no touch
    readonly property bool down: area.pressed && area.containsMouse
    readonly property real sink: down ? Theme.sink : 0
    // For a look of its own in each: `state: look`, and a State for "pressed" and "disabled".
    readonly property string look: !enabled ? "disabled" : down ? "pressed" : "normal"
    property bool isHeld: false  // this touch is no click: a long press, for example
    property bool isOnce: false  // a double touch is one: its second half would take the choice back, or pay again
    property bool isDeaf: false  // looks as always, but takes no touch yet: see Aiming
    signal clicked

    activeFocusOnTab: !busy
    Keys.onPressed: event => {
        const touches = [Qt.Key_Return, Qt.Key_Enter, Qt.Key_Space].includes(event.key);
        if (touches && !event.isAutoRepeat && !busy && !isDeaf)
            clicked();
        event.accepted = touches;
    }

    MouseArea {
        id: area
        anchors.fill: parent
        anchors.margins: Math.min(0, (touchable.height - Theme.touch) / 2)
        enabled: !touchable.busy
        cursorShape: Qt.PointingHandCursor
        onPressed: {
            touchable.isHeld = touchable.isDeaf;
            touchable.hold(true);
        }
        onReleased: {
            if (!containsMouse)
                touchable.hold(false);
        }
        onCanceled: touchable.hold(false)
        onClicked: {
            if (!touchable.isHeld)
                touchable.clicked();
        }
    }
}
