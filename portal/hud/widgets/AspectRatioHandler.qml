import QtQuick
import shell

// Draws the item that it lies in larger on squarer screens: at its `mobileSize` on a long phone, at its `tabletSize` on a
// tablet, and between the two on what lies between.
Item {
    property Item target: parent
    property real mobileSize: 1
    property real tabletSize: 1.25

    readonly property real mobileAspectRatio: 19 / 9
    readonly property real tabletAspectRatio: 4 / 3
    readonly property real squareness: {
        const part = (Fit.aspect - mobileAspectRatio) / (tabletAspectRatio - mobileAspectRatio);
        return Math.max(0, Math.min(1, part));
    }
    readonly property real size: mobileSize + (tabletSize - mobileSize) * squareness

    onSizeChanged: target.scale = size
    Component.onCompleted: target.scale = size
}
