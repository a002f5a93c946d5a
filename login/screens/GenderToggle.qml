import QtQuick
import shell

// One of the two; a later tap takes the choice back.
Touchable {
    id: choice

    property string face
    property string text
    property bool on: false

    width: (parent.width - parent.spacing) / 2
    height: 330
    isOnce: true
    onClicked: toggle(!on)

    Plate {
        anchors.fill: parent
        surface: choice.on ? Surfaces.primary : Surfaces.quietOnPaper
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: Theme.rim
        sink: choice.sink
    }
    Column {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: choice.sink - Theme.tileLip / 2
        spacing: Theme.inside
        Picture {
            name: choice.face
            size: 200
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: choice.text
            size: Theme.action
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
    FocusRing {
        control: choice
        radius: Theme.tileRadius + 8
    }
}
