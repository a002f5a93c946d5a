import QtQuick
import engine
import shell
import portal

Scene {
    SimplePopupController { id: popup }
    PopupFrame {
        controller: popup
        title: popup.title
        closable: popup.hasCross
        closedBeside: popup.hasCross
        onBack: {
            if (!popup.hasCross)
                choices.takeOnly();
        }

        Words {
            text: popup.message
            visible: text
        }
        Field {
            id: field
            objectName: "INP_Text"
            visible: popup.asksForText
            hint: popup.hint
            width: parent.width
            text: popup.text
        }
        Choices {
            id: choices
            deny: popup.denyButton
            accept: popup.mainButton
            isHarmless: popup.isMainHarmless
            enabled: popup.isTextLongEnough
        }
    }
}
