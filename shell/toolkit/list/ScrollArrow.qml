import QtQuick
import shell

// An arrow at the left or right end of a strip that scrolls sideways: by most of what is seen at a touch, and on while it
// is held. It is there only as long as there is more on its side.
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

    property real from: 0
    function move(to) {
        scrolling.stop();
        scrolling.to = Math.max(0, Math.min(end, to));
        scrolling.duration = 1000 * Math.abs(scrolling.to - view.contentX) / Math.max(1, view.width);  // a width a second
        scrolling.start();
    }

    onDownChanged: {
        const gone = Math.abs(view.contentX - from);
        if (down) {
            from = view.contentX;
            move(atEnd ? end : 0);
        } else if (gone < 0.2 * view.width) {  // it was a touch
            move(from + (atEnd ? 0.8 : -0.8) * view.width);
        } else {
            scrolling.stop();
        }
    }
    NumberAnimation {
        id: scrolling
        target: arrow.view
        property: "contentX"
    }
}
