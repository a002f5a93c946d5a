import QtQuick
import engine
import shell
import roulette

Scene {
    SoloLoadingController { id: controller }
    SoloScreen {
        controller: controller
        Backdrop { calm: 0.4 }
        Picture {
            name: "roulette"
            size: 420
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -60
        }
        Spinner {
            size: 96
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height - 220
        }
    }
}
