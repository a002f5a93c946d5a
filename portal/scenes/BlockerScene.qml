import QtQuick
import engine
import shell
import portal

// Keeps the player's hands off everything for a moment. It is there from the app's start on.
Scene {
    persistent: true
    level: Levels.blocker

    BlockingScreenController { id: blocker }
    KeyFence {
        anchors.fill: parent
        visible: blocker.isBlocking
        closed: visible

        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
            onWheel: wheel => wheel.accepted = true
        }
        Rectangle {
            anchors.fill: parent
            color: Theme.dark
            opacity: 0.5
            visible: blocker.hasSpinner
        }
        Spinner {
            size: 120
            visible: blocker.hasSpinner
            anchors.centerIn: parent
        }
    }
}
