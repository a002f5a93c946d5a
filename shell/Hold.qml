import QtQuick
import QtQuick.Window

// Keeps touches and keys from what it lies over for as long as it is visible. Then the keys go back to where they were:
// whoever has been refused writes on.
MouseArea {
    id: hold

    property Item written

    anchors.fill: parent
    hoverEnabled: true
    Component.onCompleted: focus = visible  // what is made later lies over what had the keys
    onVisibleChanged: {
        if (visible) {
            written = Window.activeFocusItem;
            forceActiveFocus();
        } else if (activeFocus && written) {
            written.forceActiveFocus();
        }
    }
}
