import QtQuick
import engine
import shell
import login

Scene {
    MobileLoadingController { id: controller }

    Backdrop {}
    Lights { y: -6 }
    Column {
        visible: controller.isShown
        anchors.centerIn: parent
        spacing: Theme.edge
        Picture {
            name: "wordmark"
            width: 840
            height: 250
            anchors.horizontalCenter: parent.horizontalCenter
        }
        ProgressBar { value: controller.progress }
    }
}
