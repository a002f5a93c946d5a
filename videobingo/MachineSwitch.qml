import QtQuick
import shell

// Switches a way of playing on and off.
Pressable {
    id: toggle

    property string icon
    property string text
    property bool isOn

    width: 130
    height: 112
    isOnce: true

    Plate {
        anchors.fill: parent
        radius: Theme.buttonRadius
        lip: 6
        line: toggle.isOn ? 6 : 3
        sink: toggle.sink
        surface: Surface {
            light: toggle.isOn ? "#8A5BEA" : "#4270D0"
            dark: toggle.isOn ? "#5A2FC0" : "#2A4E9E"
            rim: toggle.isOn ? Theme.gold : "#6F95EA"
            edge: "#0C1C44"
        }
    }
    Icon {
        name: toggle.icon
        size: 46
        color: toggle.isOn ? Theme.gold : Theme.cream
        anchors.horizontalCenter: parent.horizontalCenter
        y: 12 + toggle.sink
    }
    Label {
        text: toggle.text
        size: 28
        width: 114
        x: 8
        y: 60 + toggle.sink
        horizontalAlignment: Text.AlignHCenter
    }
}
