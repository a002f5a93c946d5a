import QtQuick
import engine
import shell
import social

// A letter to one player.
Scene {
    NewMessageController { id: letter }
    PopupFrame {
        controller: letter
        title: Texts.get("MESSAGE_REMITENT", letter.addressee)
        closedBeside: true
        besideName: "BTN_Background"
        panelWidth: 1100

        LongField {
            id: words
            objectName: "FLD_Message"
            hint: Texts.get("MESSAGE_HINT")
            text: letter.text
            width: parent.width
            height: 320
        }
        Label {
            text: Texts.get("MESSAGE_COUNT", words.count, words.limit)
            size: Theme.least
            strong: false
            color: Theme.inkSoft
            anchors.right: parent.right
        }
        Row {
            spacing: Theme.tileGap
            QuietButton {
                objectName: "BTN_ClosePopup"
                text: Texts.get("CANCEL")
                width: (words.width - parent.spacing) / 2
                height: 116
            }
            PrimaryButton {
                objectName: "BTN_Send"
                text: Texts.get("MESSAGE_SEND")
                enabled: letter.canSend
                busy: letter.isSending
                width: (words.width - parent.spacing) / 2
                height: 116
            }
        }
    }
}
