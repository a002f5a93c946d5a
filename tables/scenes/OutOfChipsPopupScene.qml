import QtQuick
import engine
import shell
import tables

Scene {
    OutOfChipsPopupController { id: popup }
    PopupFrame {
        controller: popup
        title: Texts.get("OUT_OF_CHIPS_TITLE")
        closable: true

        Picture {
            name: "chips"
            size: 230
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Words { text: Texts.get(popup.hasFreeChips ? "OUT_OF_CHIPS_FREE" : popup.hasVideos ? "OUT_OF_CHIPS_VIDEOS" : "OUT_OF_CHIPS_TEXT") }
        Choices {
            accept: Texts.get("OUT_OF_CHIPS_BUY")
            acceptName: "BTN_OutOfChips"
        }
    }
}
