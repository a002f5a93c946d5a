import QtQuick
import shell

// A labelled list on paper to choose from.
Item {
    id: choice

    property string title
    property alias name: list.objectName
    property alias options: list.options
    property alias current: list.current
    property alias hint: list.hint
    property bool missing: false  // something has to be chosen here

    implicitWidth: 250
    implicitHeight: 132

    Label {
        text: choice.title
        size: 28
        color: choice.missing ? Theme.danger : Theme.inkSoft
        x: 8
        width: parent.width - 8
    }
    DropdownAdvanced {
        id: list
        width: parent.width
        y: 40
        Flat {
            visible: choice.missing
            anchors.fill: parent
            radius: Theme.buttonRadius
            color: "transparent"
            line: 4
            borderColor: Theme.danger
        }
    }
}
