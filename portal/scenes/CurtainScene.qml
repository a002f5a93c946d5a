import QtQuick
import engine
import shell
import portal

// The curtain before a game. It is there from the app's start on, and lies below popups.
Scene {
    persistent: true
    level: Levels.curtain

    LoadingScreenController { id: curtain }
    Loader {
        anchors.fill: parent
        active: curtain.alpha > 0
        opacity: curtain.alpha

        sourceComponent: Item {
            Backdrop { calm: 0.45 }
            Lights {}
            Column {
                anchors.centerIn: parent
                spacing: Theme.gap
                Picture {
                    name: curtain.picture || "wordmark"
                    width: 640
                    height: 400
                    anchors.horizontalCenter: parent.horizontalCenter
                    transform: Translate { y: Theme.floatHeight * sway.wave }
                    Sway {
                        id: sway
                        duration: Theme.floating
                    }
                }
                Label {
                    text: curtain.title
                    size: Theme.hero
                    raised: true
                    anchors.horizontalCenter: parent.horizontalCenter
                }
                Spinner {
                    size: 72
                    anchors.horizontalCenter: parent.horizontalCenter
                }
            }
        }
    }
    MouseArea {
        anchors.fill: parent
        visible: curtain.isBlocking
        hoverEnabled: true
        onWheel: wheel => wheel.accepted = true
    }
}
