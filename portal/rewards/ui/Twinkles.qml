import QtQuick
import shell

// Sparks that come and go around a prize, each in its own time.
Item {
    id: twinkles

    property var places: [  // in parts of its size, and how large
        [0.04, 0.30, 70], [0.20, 0.02, 46], [0.86, 0.08, 78], [0.97, 0.46, 50], [0.10, 0.80, 54], [0.88, 0.86, 64]
    ]

    Repeater {
        model: twinkles.places
        Picture {
            required property int index
            required property var modelData
            name: "sparkle"
            size: modelData[2]
            x: modelData[0] * twinkles.width - size / 2
            y: modelData[1] * twinkles.height - size / 2
            scale: 0
            SequentialAnimation on scale {
                running: twinkles.visible
                loops: Animation.Infinite
                PauseAnimation { duration: 260 * index }
                NumberAnimation {
                    to: 1
                    duration: 420
                    easing.type: Easing.OutBack
                }
                NumberAnimation {
                    to: 0
                    duration: 520
                    easing.type: Easing.InQuad
                }
                PauseAnimation { duration: 1900 - 260 * index }
            }
        }
    }
}
