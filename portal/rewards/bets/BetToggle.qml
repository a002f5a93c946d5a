import QtQuick
import shell

// A button of the bet panel that stays lit while it is on.
Touchable {
    id: button

    property string icon
    property string text
    property bool on: false
    property bool onlyOn: false  // something else switches it off

    width: 132
    height: 108
    isOnce: true
    onClicked: toggle(onlyOn || !on)

    Plate {
        anchors.fill: parent
        surface: button.on ? Surfaces.primary : Surfaces.tool
        radius: Theme.buttonRadius
        lip: 6
        line: Theme.rim
        sink: button.sink
    }
    Icon {
        name: button.icon
        size: 46
        color: button.on ? Theme.ink : Theme.cream
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8 + button.sink
    }
    Label {
        text: button.text
        size: 26
        color: button.on ? Theme.ink : Theme.cream
        x: 8
        y: 60 + button.sink
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
