import QtQuick
import engine
import shell

// Sparks that come and go around a prize, each in its own time.
Item {
    id: twinkles

    property var places: [  // in parts of its size, and how large
        [0.04, 0.30, 70], [0.20, 0.02, 46], [0.86, 0.08, 78], [0.97, 0.46, 50], [0.10, 0.80, 54], [0.88, 0.86, 64]
    ]

    Sway {
        id: sway
        duration: 2840
    }
    Repeater {
        model: twinkles.places
        Picture {
            required property int index
            required property var modelData
            readonly property real part: (sway.phase * sway.duration - 260 * index) / 900
            name: "sparkle"
            size: modelData[2]
            x: modelData[0] * twinkles.width - size / 2
            y: modelData[1] * twinkles.height - size / 2
            scale: part > 0 && part < 1 ? Math.sin(Math.PI * part) : 0
            visible: scale > 0
        }
    }
}
