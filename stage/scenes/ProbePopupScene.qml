import QtQuick
import engine
import stage

// A popup over whatever is open.
Scene {
    ProbePopupView {
        id: popup
        seconds: 0.2
    }
    Rectangle {
        anchors.centerIn: parent
        width: 800
        height: 480
        color: "#2E4FA8"
        opacity: popup.isOpen ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: popup.seconds * 1000 } }
        Text {
            anchors.centerIn: parent
            text: popup.title
            color: "white"
            font.pixelSize: 56
        }
        Control {
            id: button
            objectName: "BTN_Close"
            anchors.right: parent.right
            width: 96
            height: 96
            Rectangle {
                anchors.fill: parent
                color: "gold"
            }
            MouseArea {
                anchors.fill: parent
                onClicked: button.press()
            }
        }
    }
}
