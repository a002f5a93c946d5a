import QtQuick
import shell

// Lets a mouse wheel scroll a strip that goes sideways.
WheelHandler {
    id: wheel

    required property Flickable view

    target: null
    onWheel: event => {
        const from = scrolling.running ? scrolling.to : view.contentX;
        const end = Math.max(0, view.contentWidth - view.width);
        scrolling.to = Math.max(0, Math.min(end, from - 3 * event.angleDelta.y));
        scrolling.restart();
    }

    readonly property NumberAnimation scrolling: NumberAnimation {
        target: wheel.view
        property: "contentX"
        duration: 2 * Theme.slide
        easing.type: Easing.OutCubic
    }
}
