import QtQuick
import engine
import shell
import social

// A few words about the app.
Scene {
    OpinionController { id: opinion }
    PopupFrame {
        controller: opinion
        title: Texts.get("OPINION_TITLE")
        closable: true
        closedBeside: true
        besideName: "BTN_Background"
        panelWidth: 1100
        isWritten: opinion.hasWords

        LongField {
            id: words
            objectName: "FLD_Opinion"
            hint: Texts.get("OPINION_HINT")
            width: parent.width
            height: 280
        }
        Label {
            objectName: "TXT_Count"
            text: words.count + "/" + words.limit
            size: Theme.least
            strong: false
            color: Theme.inkSoft
            anchors.right: parent.right
        }
        PrimaryButton {
            objectName: "BTN_Send"
            text: Texts.get("MESSAGE_SEND")
            enabled: opinion.hasWords
            width: 480
            height: 116
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
