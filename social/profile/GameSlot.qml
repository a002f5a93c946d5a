import QtQuick
import shell

// A favourite game, or the empty place that always follows the last one.
Touchable {
    id: slot

    property string picture
    property string hue: "blue"

    implicitWidth: 132
    implicitHeight: 132

    Plate {
        visible: slot.picture
        anchors.fill: parent
        radius: 30
        lip: 8
        line: 4
        surface: Surfaces.hue(slot.hue)
        sink: slot.sink
    }
    Flat {
        visible: !slot.picture
        anchors.fill: parent
        anchors.bottomMargin: 6
        radius: 30
        color: "white"
        line: 4
        borderColor: Theme.paperEdge
        Icon {
            name: "plus"
            line: true
            size: 56
            color: Theme.sky
            anchors.centerIn: parent
        }
    }
    Picture {
        name: slot.picture
        size: 100
        x: 16
        y: 12 + slot.sink
    }
    FocusRing {
        control: slot
        radius: 34
    }
}
