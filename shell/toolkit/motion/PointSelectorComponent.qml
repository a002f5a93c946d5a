import QtQuick
import engine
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
        y: -height - pointer.size * 0.15 * (1 - sway.wave)
        Sway {
            id: sway
            duration: 940
        }
    }
}
