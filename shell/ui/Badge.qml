import QtQuick
import shell

// A red mark with a count or a short word. Without text it is not there.
Loader {
    id: badge

    property string text
    property int size: 25

    active: text
    sourceComponent: Flat {
        width: Math.max(height, label.implicitWidth + badge.size * (badge.text.length > 2 ? 1.6 : 0.9))
        height: Math.round(badge.size * 1.7)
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
}
