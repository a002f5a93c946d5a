import QtQuick
import engine
import shell
import tables
import belote

// The trick in the middle, the one before and declared cards in trays beside it, my hand below.
Scene {
    BeloteController { id: controller }
    MatchFrame {
        controller: controller
        places: SeatPlaces.around(controller.seats.length === 3 ? 4 : controller.seats.length).slice(0, controller.seats.length)
        potX: 420
        potY: 250
        noticeY: 730

        TrickTable {
            visible: controller.hasTable
            cards: controller.trick
            twoPlay: controller.seats.length === 2

            CardTray {
                title: Texts.get("BELOTE_ANNOUNCEMENT_RESULT")
                cards: controller.declared
                x: 1370
                y: 340
            }
            DealtDeck { deals: controller.isDealing }
        }

        actions: PrimaryButton {
            objectName: "BTN_Play"
            visible: controller.hasTable
            text: Texts.get("TRICKS_PLAY")
            enabled: controller.trick.mayPlay
            width: 304
        }
        overlays: [
            TrumpQuestion {
                controller: controller
                x: parent ? (parent.width - width) / 2 : 520
                y: parent ? parent.height / 2 - 256 : 284
            },
            BeloteBanner {
                called: controller.called
                anchors.centerIn: parent
            }
        ]
    }
}
