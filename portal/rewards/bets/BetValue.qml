import QtQuick
import shell

// A number of the bet panel under its name.
Flat {
    id: value

    property string label
    property string text
    property bool lit: false  // a win

    height: 108
    radius: Theme.buttonRadius
    line: Theme.rim
    borderColor: lit && text ? Theme.gold : Theme.line

    Label {
        text: value.label
        size: Theme.least
        color: Theme.mist
        x: Theme.inside
        y: 8
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: value.text
        size: 46
        color: value.lit ? Theme.chips : Theme.cream
        opacity: value.text ? 1 : 0
        x: Theme.inside
        y: 42
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
}
