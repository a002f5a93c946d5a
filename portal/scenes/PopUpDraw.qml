import QtQuick
import engine
import shell
import portal

// Reminds a player at a card table to draw before they discard.
Scene {
    PopUpDrawTimer { timeToClose: 2.5 }
    Pill {
        id: advice
        text: Texts.get("DRAW_FIRST")
        icon: "cards"
        anchors.horizontalCenter: parent.horizontalCenter
        y: 0.62 * parent.height
        NumberAnimation on scale {
            from: 0.8
            to: 1
            duration: Theme.panelIn
            easing.type: Easing.OutBack
        }
    }
}
