import QtQuick
import engine
import shell

// A large blue panel that shows something, in the middle of the darkened screen. A tap beside it closes it, by the name
// BTN_Background, as does its cross, BTN_Close.
Showeable {
    id: frame

    property alias title: panel.title
    property alias closable: panel.closable
    property int panelWidth: 1600
    property int panelHeight: 860
    default property alias body: panel.content

    Control {
        id: beside
        objectName: "BTN_Background"
        anchors.fill: parent
        visible: frame.closable
        MouseArea {
            anchors.fill: parent
            onClicked: beside.press()
        }
    }
    MouseArea { anchors.fill: panel }  // a tap on the panel is not one beside it
    Panel {
        id: panel
        paper: false
        closable: true
        width: frame.panelWidth
        height: frame.panelHeight
        anchors.centerIn: parent
    }
}
