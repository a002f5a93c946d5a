import QtQuick
import engine
import shell
import portal
import economy
import slots

// Chips that the slots' platform sells for a while.
Scene {
    SlotsOfferController { id: offer }
    WideFrame {
        controller: offer
        title: Texts.get(offer.isChest ? "SLOTS_CHEST" : "SLOTS_OFFER")
        besideName: "BTN_Close"
        panelWidth: 1240
        panelHeight: 900

        Label {
            visible: offer.time.counting || offer.isChest
            text: offer.isChest ? Texts.get("SLOTS_CHEST_FULL") : Texts.get("SLOTS_OFFER_ENDS", offer.time.text)
            size: Theme.action
            color: Theme.mist
            y: Theme.tileGap
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Row {
            spacing: 48
            anchors.horizontalCenter: parent.horizontalCenter
            y: 108
            Repeater {
                model: offer.packs
                PackTile { busy: offer.buying === index }
            }
        }
    }
}
