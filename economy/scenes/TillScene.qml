import QtQuick
import engine
import shell
import portal
import economy

// The till of the play-money store. It lies over everything, as a store's window does.
Scene {
    level: Levels.store

    TillController { id: till }
    PopupFrame {
        controller: till
        title: Texts.get("TILL_TITLE")
        closedBeside: true
        besideName: "BTN_TillBack"

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Picture {
                name: till.chips ? "chip-gold" : "prizewheel"
                size: 110
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: till.chips ? Texts.get("TILL_CHIPS", till.chips) : Texts.get("TILL_SPIN")
                size: Theme.title
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Label {
            text: till.price
            size: Theme.hero
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Words { text: Texts.get("TILL_NOTE") }
        Choices {
            deny: Texts.get("TILL_BACK")
            denyName: "BTN_TillBack"
            accept: Texts.get("TILL_PAY")
            acceptName: "BTN_Pay"
        }
    }
}
