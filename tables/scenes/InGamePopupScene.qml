import QtQuick
import engine
import shell
import tables

Scene {
    InGamePopupController { id: popup }
    PopupFrame {
        controller: popup
        title: popup.title
        closable: popup.hasCross
        closedBeside: popup.isClosedBeside
        leastHeight: popup.isSmall ? 390 : 560
        onBack: {
            if (!popup.hasCross && !popup.isClosedBeside)
                choices.takeOnly();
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
        Choices {
            id: choices
            visible: deny || accept
            deny: popup.prefersDecline ? popup.success : popup.decline
            accept: popup.prefersDecline ? popup.decline : popup.success
            denyName: popup.prefersDecline ? "BTN_Success" : "BTN_Decline"
            acceptName: popup.prefersDecline ? "BTN_Decline" : "BTN_Success"
            isHarmless: popup.prefersDecline
        }
    }
}
