import QtQuick
import QtQuick.Window
import slots

// A picture of the machine's own, by its name in the machine's bundle.
Image {
    required property MachineController machine
    property string name

    readonly property real density: {
        const scale = Math.min(Window.width / 1920, Window.height / 1080) * Screen.devicePixelRatio;
        return scale > 0 ? Math.ceil(scale * 2) / 2 : 1;
    }

    source: name && machine?.art ? machine.art + name + ".png" : ""
    sourceSize: Qt.size(Math.round(width * density), Math.round(height * density))
    fillMode: Image.PreserveAspectFit
}
