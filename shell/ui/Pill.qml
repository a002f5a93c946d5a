import QtQuick
import shell

// A short notice over a picture or a table.
Flat {
    id: pill

    property string text
    property string icon

    implicitWidth: content.width + 2 * Theme.gap
    implicitHeight: 72
    color: Qt.alpha(Theme.night, Theme.plaqueShade)

    Row {
        id: content
        anchors.centerIn: parent
        spacing: 8
        Icon {
            visible: name
            name: pill.icon
            size: 40
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: pill.text
            color: Theme.cream
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
