import QtQuick
import engine
import shell
import slots

// A small sheet beside the button that opened it. A tap anywhere else closes it.
Showeable {
    id: sheet

    property string title
    property real sheetX: 0
    property real sheetY: 0
    property int sheetWidth: 700
    default property alias lines: column.data

    darkness: 0.4
    onBack: beside.press()

    Control {
        id: beside
        objectName: "BTN_Close"
        anchors.fill: parent
        MouseArea {
            anchors.fill: parent
            onClicked: beside.press()
        }
    }
    MouseArea { anchors.fill: panel }
    Panel {
        id: panel
        paper: false
        title: sheet.title
        x: sheet.sheetX
        y: sheet.sheetY
        width: sheet.sheetWidth
        height: column.implicitHeight + 64 + chrome

        Column {
            id: column
            x: 32
            y: 32
            width: parent.width - 64
            spacing: 12
        }
    }
}
