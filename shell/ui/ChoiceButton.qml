import QtQuick
import shell

// Shows what is chosen, for example the language; a press offers the others.
Pressable {
    id: button

    property string text
    property string picture
    property string icon

    readonly property bool onPaper: Theme.isOnPaper(button)

    implicitWidth: content.implicitWidth + 2 * Theme.tileGap
    implicitHeight: 90

    Flat {
        anchors.fill: parent
        radius: Theme.buttonRadius
        color: button.onPaper ? "white" : Theme.choice
        line: Theme.rim
        borderColor: button.onPaper ? Theme.paperEdge : Theme.line
        opacity: button.down ? 0.8 : 1
    }
    Row {
        id: content
        anchors.centerIn: parent
        spacing: 14
        Picture {
            visible: name
            name: button.picture
            size: 54
            anchors.verticalCenter: parent.verticalCenter
        }
        Icon {
            visible: name
            name: button.icon
            size: 40
            color: label.color
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            id: label
            text: button.text
            size: 32
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
