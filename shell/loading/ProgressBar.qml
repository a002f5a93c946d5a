import QtQuick
import shell

// How far something long has come, from 0 to 1.
Flat {
    id: bar

    property real value: 0
    property real shown: value

    implicitWidth: 960
    implicitHeight: 72
    color: Theme.hollow
    line: 4
    borderColor: Theme.line

    Behavior on shown {
        NumberAnimation {
            duration: Theme.slide
            easing.type: Easing.OutCubic
        }
    }
    Plate {
        readonly property int margin: 10
        x: margin
        y: margin
        width: height + (bar.width - 2 * margin - height) * Math.min(1, bar.shown)
        height: bar.height - 2 * margin
        radius: height / 2
        surface: Surfaces.primary
        line: Theme.rim
    }
}
