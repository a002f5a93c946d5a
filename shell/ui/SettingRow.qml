import QtQuick
import shell

// What a setting is called, and at the right what changes it.
Item {
    id: row

    property string text
    default property alias control: place.data

    width: parent.width
    height: place.height

    Label {
        text: row.text
        size: 40
        width: place.x - Theme.gap
        height: parent.height
        verticalAlignment: Text.AlignVCenter
    }
    Item {
        id: place
        width: childrenRect.width
        height: childrenRect.height
        anchors.right: parent.right
    }
}
