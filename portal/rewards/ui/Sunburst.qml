import QtQuick
import engine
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
    rotation: 360 * sway.phase
    Sway {  // turning it is much work without a graphics card, so there it turns in small steps
        id: sway
        duration: 72000
        step: GraphicsInfo.api === GraphicsInfo.Software ? 99 : 33
    }
}
