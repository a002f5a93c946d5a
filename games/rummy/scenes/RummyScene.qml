import QtQuick
import engine
import shell
import tables
import rummy

// Deck and pile in the middle, melds on both sides of them, my hand below.
Scene {
    RummyController { id: controller }
    MatchFrame {
        id: frame
        controller: controller

        Label {  // below the table's name, however high the window is
            visible: controller.hasTable && controller.bet > 0
            text: Texts.get("RULE_BET") + " " + Texts.amount(controller.bet)
            size: Theme.least
            strong: false
            color: Theme.mist
            x: 30 - frame.side
            y: (frame.limit ? 202 : 166) - (frame.height - 1080) / 2
            width: 240
        }
        DrawPile {
            id: stock
            visible: controller.hasTable
            count: controller.deck
            cardWidth: 148
            calls: controller.mayDraw
            x: 796
            y: 366
            Control {
                objectName: "BTN_Deck"
                anchors.fill: parent
                MouseArea {
                    anchors.fill: parent
                    enabled: controller.mayDraw
                    cursorShape: Qt.PointingHandCursor
                    onClicked: parent.press()
                }
            }
        }
        PieceLayer {
            visible: controller.hasTable
            pieces: controller.cards
        }

        tools: IconButton {
            objectName: "BTN_Sort"
            visible: controller.hasTable
            icon: controller.isBySuit ? "sort-ascending" : "cards"
        }
        actions: [
            GameButton {
                objectName: "BTN_Lay"
                rank: controller.mayLay ? "primary" : "secondary"
                visible: controller.hasTable
                text: Texts.get("RUMMY_LAY")
                enabled: controller.mayLay
                width: 304
            },
            GameButton {
                objectName: "BTN_Discard"
                rank: controller.mayDiscard && !controller.mayLay ? "primary" : "secondary"
                visible: controller.hasTable
                text: Texts.get("RUMMY_DISCARD")
                enabled: controller.mayDiscard
                width: 304
            }
        ]
        overlays: RoundBanner {
            text: Texts.get("RUMMY_BANNER")
            shown: controller.isRummy
        }
    }
}
