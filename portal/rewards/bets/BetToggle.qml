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
        id: face
        anchors.fill: parent
        surface: !button.enabled ? Surfaces.off : button.on ? Surfaces.primary : Surfaces.tool
        radius: Theme.buttonRadius
        lip: 6
        line: Theme.rim
        sink: button.sink
    }
    Icon {
        name: button.icon
        size: 46
        color: face.surface.text
        anchors.horizontalCenter: parent.horizontalCenter
        y: 8 + button.sink
    }
    Label {
        text: button.text
        size: 26
        color: face.surface.text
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
