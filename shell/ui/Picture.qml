import QtQuick
import QtQuick.Window
import shell

// A picture of the app by its name in art/, as sharp as the window allows. One that is seen but once needs no cache.
Image {
    required property string name
    property int size: 96
    property color tint: "white"  // darkens it; changes at once, not little by little

    // In steps, so that a window that is being resized seldom loads its pictures anew.
    readonly property real density: {
        const scale = Math.min(Window.width / 1920, Window.height / 1080) * Screen.devicePixelRatio;
        return scale > 0 ? Math.ceil(scale * 2) / 2 : 1;
    }

    width: size
    height: size
    source: Pictures.named(name, tint, cache)
    sourceSize: Qt.size(width * density, height * density)
    fillMode: Image.PreserveAspectFit
}
