import QtQuick
import shell

// A game to choose, as a tile in its colour.
Touchable {
    id: choice

    property string name
    property string picture
    property string hue: "blue"

    implicitWidth: 426
    implicitHeight: 158

    Shadow {
        drop: 8
        opacity: 0.35
    }
    Plate {
        anchors.fill: parent
        radius: Theme.tileRadius
        lip: 8
        line: 4
        surface: Surfaces.hue(choice.hue)
        sink: choice.sink
    }
    Picture {
        name: choice.picture
        size: parent.height - 36
        x: 22
        y: 14 + choice.sink
    }
    Label {
        text: choice.name
        size: 38
        raised: true
        color: Theme.cream
        x: parent.height + 2
        y: choice.sink
        width: parent.width - x - 20
        height: parent.height - 8
        wrapMode: Text.WordWrap
        fontSizeMode: Text.Fit
        minimumPixelSize: 26
        maximumLineCount: 2
        verticalAlignment: Text.AlignVCenter
    }
    FocusRing {
        control: choice
        radius: Theme.tileRadius + 6
    }
}
