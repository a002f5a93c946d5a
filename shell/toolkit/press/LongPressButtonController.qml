import QtQuick
import engine
import shell

// Put into a button, it makes a long press something else than a click: the screen's code hears one or the other.
//   IconButton { objectName: "BTN_Card"; LongPressButtonController { objectName: "BTN_CardInfo" } }
Control {
    id: longPress

    property real seconds: 0.4

    readonly property Touchable button: {
        let around = parent;
        while (around && !(around instanceof Touchable))
            around = around.parent;
        return around;
    }
    signal held

    Timer {
        interval: longPress.seconds * 1000
        running: longPress.button?.down ?? false
        onTriggered: {
            longPress.button.isHeld = true;
            longPress.held();
            longPress.press();
        }
    }
}
