import QtQuick
import shell

// A red mark with a count or a short word. Without text it is not there.
Flat {
    id: badge

    property string text
    property int size: 25

    visible: text
    width: Math.max(height, label.implicitWidth + size * (text.length > 2 ? 1.6 : 0.9))
    height: Math.round(size * 1.7)
    color: Theme.danger
    line: 4
    borderColor: Theme.cream

    Label {
        id: label
        text: badge.text
        size: badge.size
        color: Theme.cream
        anchors.centerIn: parent
    }
}
