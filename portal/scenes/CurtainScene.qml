import QtQuick
import engine
import shell
import portal

// The curtain before a game. It is there from the app's start on, and lies below popups.
Scene {
    persistent: true
    level: Levels.curtain

    LoadingScreenController { id: curtain }
    Item {
        anchors.fill: parent
        visible: opacity > 0
        opacity: curtain.alpha

        Backdrop { calm: 0.35 }
        Lights {}
        Picture {
            name: "wordmark"
            width: 760
            height: 226
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -Theme.edge
        }
        Spinner {
            size: 96
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.verticalCenter: parent.verticalCenter
            anchors.verticalCenterOffset: 150
        }
    }
    MouseArea {
        anchors.fill: parent
        visible: curtain.isBlocking
        hoverEnabled: true
        onWheel: wheel => wheel.accepted = true
    }
}
