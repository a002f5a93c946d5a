import QtQuick
import engine
import shell

Scene {
    LoadingController { id: loading }
    Item {
        anchors.fill: parent
        opacity: loading.isTouchable ? 1 : 0  // fades out when it closes
        Behavior on opacity {
            NumberAnimation { duration: Theme.panelIn }
        }

        Backdrop { calm: 0.35 }
        Lights {}
        MouseArea { anchors.fill: parent }  // the lobby below takes no touch
        Column {
            anchors.centerIn: parent
            spacing: Theme.edge
            Picture {
                name: "wordmark"
                width: 760
                height: 226
                anchors.horizontalCenter: parent.horizontalCenter
            }
            ProgressBar {
                value: loading.progress
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: Texts.get("LOADING") + "  " + Texts.get("PERCENT", Math.floor(100 * loading.progress))
                size: Theme.action
                raised: true
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
