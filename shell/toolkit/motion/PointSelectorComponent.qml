import QtQuick
import shell

// The hand that shows a newcomer what to touch. The tip of its finger lies at this item's own place.
Item {
    id: pointer

    property string direction: "down"  // "up", "left", "right"
    property real angle: ({ down: 0, right: 90, up: 180, left: 270 })[direction] ?? 0
    property int size: 150

    rotation: -angle

    Picture {
        id: hand
        name: "hand"
        size: pointer.size
        x: -width * 0.44
        SequentialAnimation on y {
            loops: Animation.Infinite
            NumberAnimation {
                from: -hand.height - pointer.size * 0.3
                to: -hand.height
                duration: 420
                easing.type: Easing.InQuad
            }
            NumberAnimation {
                from: -hand.height
                to: -hand.height - pointer.size * 0.3
                duration: 520
                easing.type: Easing.OutQuad
            }
        }
    }
}
