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

        Label {
            text: Texts.get("DOWNLOADS_SIZE", controller.fullSize)
            width: parent.width
            strong: false
            size: 42
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
        SecondaryButton {
            objectName: "BTN_DeleteContent"
            text: Texts.get("DOWNLOADS_DELETE")
            icon: "trash-simple"
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
