import QtQuick
import engine
import shell
import login

Scene {
    MobilePopupLoadingController { id: controller }

    SignInPanel {
        shown: controller.isShown
        closable: false
        isBeside: false

        Spinner {
            color: Theme.sky
            size: 96
            anchors.horizontalCenter: parent.horizontalCenter
        }
        PanelText { text: controller.description && Texts.get(controller.description) }
    }
}
