import QtQuick
import engine
import stage

// A scene for the tests of the engine itself.
Scene {
    id: scene
    ProbeController {
        id: first
        tag: "first"
    }
    Rectangle {
        anchors.fill: parent
        color: "#17306B"
        ProbeController { tag: "inner" }
        Text {
            text: first.title
            color: "white"
            font.pixelSize: 56
        }
    }
    Control {
        id: button
        objectName: "BTN_Probe"
        x: 800
        y: 500
        width: 320
        height: 96
        Rectangle {
            anchors.fill: parent
            color: area.pressed ? "orange" : "gold"
        }
        MouseArea {
            id: area
            anchors.fill: parent
            onClicked: button.press()
        }
    }
    Rectangle {
        id: mover
        objectName: "mover"
        width: 50
        height: 50
        NumberAnimation on x { from: 0; to: 1000; duration: 1000 }
    }
    ProbeController {
        tag: "asleep"
        active: false
    }
}
