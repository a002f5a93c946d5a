import QtQuick
import shell

// A quiet way to something beside the matter, for example the terms of use.
Pressable {
    id: link

    property alias text: label.text
    property alias size: label.size

    implicitWidth: label.implicitWidth
    implicitHeight: label.implicitHeight
    opacity: down ? 0.6 : 1

    Label {
        id: label
        width: parent.width
        size: Theme.least
        strong: false
        color: Theme.inkSoft
        font.underline: true
        horizontalAlignment: Text.AlignHCenter
    }
    FocusRing {
        control: link
        radius: Theme.inside
    }
}
