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
    Timer {  // turning it is much work without a graphics card, so there it turns in small steps
        readonly property real degreesASecond: 5
        interval: GraphicsInfo.api === GraphicsInfo.Software ? 100 : 16
        running: rays.visible
        repeat: true
        onTriggered: rays.rotation = (rays.rotation + degreesASecond * interval / 1000) % 360
    }
}
