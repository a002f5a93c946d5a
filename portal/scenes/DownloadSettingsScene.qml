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
        panelWidth: 1180

        SettingRow {
            text: Texts.get("DOWNLOADS_WIFI")
            Toggle {
                objectName: "CHK_WifiDownload"
                on: true
            }
        }
        SettingRow {
            text: Texts.get("DOWNLOADS_AUTOMATIC")
            Toggle {
                objectName: "CHK_AutoDownload"
                on: true
            }
        }
        SettingRow {
            text: Texts.get("DOWNLOADS_REMOVE")
            DropdownAdvanced {
                objectName: "DRP_AutoRemove"
                options: [Texts.get("DOWNLOADS_REMOVE_NEVER"), Texts.get("DOWNLOADS_REMOVE_DAYS", 7), Texts.get("DOWNLOADS_REMOVE_DAYS", 30)]
                width: 420
            }
        }
        Words { text: Texts.get("DOWNLOADS_SIZE", controller.fullSize) }
        SecondaryButton {
            objectName: "BTN_DeleteContent"
            text: Texts.get("DOWNLOADS_DELETE")
            icon: "trash-simple"
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
