import QtQuick
import engine
import shell

// A screen of the game alone. It covers the portal: no touch and no key reaches what lies below.
KeyFence {
    id: screen

    required property ModuleController controller

    anchors.fill: parent
    closed: controller.isShown
    states: State {
        name: "gone"
        when: !screen.controller.isShown
        PropertyChanges { screen.opacity: 0 }
    }
    transitions: Transition {
        to: "gone"
        NumberAnimation {
            property: "opacity"
            duration: Theme.panelOut
        }
    }

    MouseArea {
        anchors.fill: parent
        hoverEnabled: true
        onWheel: wheel => wheel.accepted = true
    }
}
