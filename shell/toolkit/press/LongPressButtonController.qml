import QtQuick
import engine
import shell

// Put into a button, it makes a long press something else than a click: the screen's code hears one or the other.
//   IconButton { objectName: "BTN_Card"; LongPressButtonController { objectName: "BTN_CardInfo" } }
Control {
    id: longPress

    property real seconds: 0.4
    signal held

    Timer {
        interval: longPress.seconds * 1000
        running: longPress.parent?.down ?? false
        onTriggered: {
            longPress.parent.isHeld = true;
            longPress.held();
            longPress.press();
        }
    }
}
