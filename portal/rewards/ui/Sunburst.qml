import QtQuick
import shell

// Warm rays that turn slowly behind a prize. They come out when `lit` does.
Picture {
    id: rays

    property bool lit: true

    name: "sunburst"
    size: 1000
    opacity: lit ? 1 : 0
    scale: lit ? 1 : 0.4
    visible: opacity > 0
    Behavior on opacity { NumberAnimation { duration: 300 } }
    Behavior on scale {
        NumberAnimation {
            duration: 600
            easing.type: Easing.OutBack
        }
    }
    RotationAnimation on rotation {
        running: rays.visible
        from: 0
        to: 45  // every second ray is alike
        duration: 9000
        loops: Animation.Infinite
    }
}
