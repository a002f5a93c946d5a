import QtQuick
import shell
import bingo

// A room's town in a round frame, which hides the picture's square corners.
Item {
    id: view

    property string picture
    property color frame: Theme.cream
    property int radius: 36
    readonly property int thickness: Math.ceil(radius * 0.32)
    readonly property int inset: Math.ceil(radius * 0.3)
    property real shade: 0  // darkens it, from 0 to 1

    Picture {
        name: view.picture
        x: view.inset
        y: view.inset
        width: view.width - 2 * view.inset
        height: view.height - 2 * view.inset
        sourceSize: Qt.size(0, Math.max(height, width * 9 / 16) * density)
        fillMode: Image.PreserveAspectCrop
    }
    Rectangle {
        visible: view.shade > 0
        anchors.fill: parent
        anchors.margins: view.inset
        color: Theme.night
        opacity: view.shade
    }
    Flat {
        anchors.fill: parent
        radius: view.radius
        color: "transparent"
        line: view.thickness
        borderColor: view.frame
    }
}
