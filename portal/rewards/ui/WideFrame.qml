import QtQuick
import engine
import shell

// A large panel in the middle of the darkened screen: blue, since it shows something, or paper where it asks. Its cross
// and a tap beside it close it, each by its name.
Showeable {
    id: frame

    property alias title: panel.title
    property alias paper: panel.paper
    property bool closable: true
    property string closeName: "BTN_Close"
    property string besideName: "BTN_Background"
    property int panelWidth: 1600
    property int panelHeight: 860
    default property alias body: panel.content

    onBack: {
        if (closable)
            cross.clicked();
    }

    Control {
        id: beside
        objectName: frame.besideName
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
        width: frame.panelWidth
        height: frame.panelHeight
        anchors.centerIn: parent
    }
    CloseButton {
        id: cross
        objectName: frame.closeName
        visible: frame.closable
        anchors.horizontalCenter: panel.right
        anchors.horizontalCenterOffset: -22
        anchors.verticalCenter: panel.top
        anchors.verticalCenterOffset: 22
    }
}
