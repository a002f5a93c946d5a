import QtQuick
import shell

// A tall button with its name below the icon.
Pressable {
    id: button

    property string text
    property string icon

    width: 204
    height: 176

    Plate {
        anchors.fill: parent
        surface: Surfaces.tool
        radius: 34
        lip: 8
        line: 3
        sink: button.sink
    }
    Icon {
        name: button.icon
        size: 78
        anchors.horizontalCenter: parent.horizontalCenter
        y: 20 + button.sink
    }
    Label {
        text: button.text
        size: 32
        color: Theme.cream
        x: 12
        y: 106 + button.sink
        width: parent.width - 24
        height: 46
        fontSizeMode: Text.Fit
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    FocusRing {
        control: button
        radius: 42
    }
}
