import QtQuick
import engine
import shell

Scene {
    QuestionController { id: popup }
    PopupFrame {
        controller: popup
        open: popup.isShown && !popup.isCovered
        title: popup.title
        closable: popup.hasCross
        closedBeside: popup.isClosedBeside
        leastHeight: popup.isSmall ? 390 : 560
        isWritten: popup.text
        onBack: {
            if (!popup.hasCross && !popup.isClosedBeside)
                choices.takeOnly();
        }
        Aiming {  // a press may have been meant for the question before
            visible: popup.isBack
            target: popup
        }

        Words {
            text: popup.description
            visible: text
        }
        Spinner {
            visible: popup.isLoading
            color: Theme.ink
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Field {
            objectName: "INP_Text"
            visible: popup.hint
            hint: popup.hint
            text: popup.text
            width: parent.width
        }
        Choices {
            id: choices
            visible: deny || accept
            enabled: !popup.hint || popup.text
            deny: popup.prefersDecline ? popup.success : popup.decline
            accept: popup.prefersDecline ? popup.decline : popup.success
            denyName: popup.prefersDecline ? "BTN_Success" : "BTN_Decline"
            acceptName: popup.prefersDecline ? "BTN_Decline" : "BTN_Success"
            isHarmless: popup.prefersDecline
        }
    }
}
