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

    implicitWidth: 250
    implicitHeight: 132

    Label {
        text: choice.title
        size: 28
        color: Theme.inkSoft
        x: 8
        width: parent.width - 8
    }
    DropdownAdvanced {
        id: list
        width: parent.width
        y: 40
    }
}
