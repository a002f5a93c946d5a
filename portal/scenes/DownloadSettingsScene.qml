import QtQuick
import engine
import shell
import portal

Scene {
    DownloadSettingsController { id: controller }
    PopupFrame {
        controller: controller
        title: Texts.get("DOWNLOADS_TITLE")
        closable: true
        closedBeside: true
        besideName: "BTN_Background"

        Words { text: Texts.get("DOWNLOADS_SIZE", controller.fullSize) }
        SecondaryButton {
            objectName: "BTN_DeleteContent"
            text: Texts.get("DOWNLOADS_DELETE")
            icon: "trash-simple"
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
