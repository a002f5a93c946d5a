import QtQuick
import shell

// The lights at the upper edge or under the top bar: three strings of them, which are one picture.
Item {
    id: lights

    readonly property real unit: width / 1920

    width: parent.width
    height: 138 * unit

    Repeater {
        model: 3
        Picture {
            required property int index
            name: "lights"
            x: (680 * index - 60) * lights.unit
            width: 680 * lights.unit
            height: 108 * lights.unit
        }
    }
}
