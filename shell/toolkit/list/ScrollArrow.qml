import QtQuick
import shell

// An arrow at the left or right end of a strip that scrolls sideways. It scrolls while it is held, and is there only as
// long as there is more on its side.
IconButton {
    id: arrow

    required property Flickable view
    property bool atEnd: false  // at the right, for what comes later

    readonly property real end: view.contentWidth - view.width

    visible: atEnd ? view.contentX < end - 1 : view.contentX > 1
    icon: atEnd ? "caret-right" : "caret-left"
    lineIcon: true
    anchors.verticalCenter: view.verticalCenter
    anchors.left: atEnd ? undefined : view.left
    anchors.right: atEnd ? view.right : undefined

    // A strip's width a second, whatever its length.
    onDownChanged: {
        scrolling.stop();
        if (down)
            scrolling.start();
    }
    NumberAnimation {
        id: scrolling
        target: arrow.view
        property: "contentX"
        to: arrow.atEnd ? arrow.end : 0
        duration: {
            arrow.down;  // from where it is pressed
            return 1000 * Math.abs(to - arrow.view.contentX) / Math.max(1, arrow.view.width);
        }
    }
}
