import QtQuick
import shell

// Shows what is chosen, for example the language; a press offers the others.
Pressable {
    id: button

    property string text
    property string picture
    property string icon
    property string trailingIcon

    readonly property bool onPaper: Theme.isOnPaper(button)

    implicitWidth: label.implicitWidth + content.signs + 2 * Theme.tileGap + 2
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
        // What stands beside the text
        readonly property real signs: (button.picture ? 54 + spacing : 0) + (button.icon ? tool.width + spacing : 0)
            + (button.trailingIcon ? trailing.width + spacing : 0)
        anchors.centerIn: parent
        spacing: 14
        Picture {
            visible: name
            name: button.picture
            size: 54
            anchors.verticalCenter: parent.verticalCenter
        }
        Icon {
            id: tool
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
            width: Math.min(Math.ceil(implicitWidth), button.width - content.signs - 2 * Theme.gap)
            anchors.verticalCenter: parent.verticalCenter
        }
        Icon {
            id: trailing
            visible: name
            name: button.trailingIcon
            line: true
            size: 32
            color: label.color
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
