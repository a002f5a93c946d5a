import QtQuick
import engine
import shell
import portal
import slots

// A slot game of another company: its page, the portal's bar above it, the bet panel below.
Scene {
    id: scene
    level: Levels.place

    WebSlotController {
        id: slot
        place: page
    }
    Rectangle {
        anchors.fill: parent
        color: Theme.night
    }
    RemotePicture {
        id: remote
        address: slot.background
    }
    PaintedPicture {
        image: remote.image
        anchors.fill: parent
        crop: true
        opacity: empty ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 1000 } }
    }
    Item {
        id: page
        anchors.fill: parent
        anchors.topMargin: slot.top
        anchors.leftMargin: slot.left
        anchors.bottomMargin: panel.height
        anchors.rightMargin: card.isShown ? card.width + 8 : 0  // nothing can lie over the page
    }
    Repeater {  // frame lines, as soon as the page has come to rest
        model: 2
        Rectangle {
            required property int index
            width: page.width
            height: 4
            x: page.x
            y: index ? page.y + page.height - 2 : page.y - 2
            color: Theme.line
            opacity: slot.isSeen ? 1 : 0
            Behavior on opacity {
                SequentialAnimation {
                    PauseAnimation { duration: slot.isSeen ? 2000 : 0 }
                    NumberAnimation { duration: 500 }
                }
            }
        }
    }
    Spinner {
        visible: !slot.isSeen
        anchors.centerIn: page
    }
    BetPanel { id: panel }
    IconButton {  // to the other machines, below the portal's own buttons
        objectName: "BTN_Machines"
        icon: "squares-four"
        x: Fit.left + 28
        anchors.bottom: panel.top
        anchors.bottomMargin: Theme.gap
    }
    NewMachineCard {
        id: card
        outside: scene.width
        y: 250
    }
}
