import QtQuick
import engine
import shell
import tables
import chinchon

// Deck, pile and the place to close in the middle; after a close the melds lie there. My hand below.
Scene {
    ChinchonController { id: controller }
    MatchFrame {
        controller: controller

        Item {
            visible: controller.hasTable && !controller.isClosing
            DrawPile {
                count: controller.deck
                cardWidth: 156
                calls: controller.mayDraw
                x: 602
                y: 373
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
            Tray {
                title: Texts.get("CHINCHON_CLOSE")
                lineColor: controller.mayClose ? Theme.gold : Qt.alpha(Theme.cream, 0.3)
                x: 1140
                y: 340
                width: 190
                height: 282
                PlayingCard {
                    faceUp: false
                    width: 140
                    opacity: controller.mayClose ? 0.75 : 0.25
                    anchors.centerIn: parent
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
            PrimaryButton {
                objectName: "BTN_Close"
                visible: controller.hasTable
                text: Texts.get("CHINCHON_CLOSE")
                enabled: controller.mayClose
                width: 304
            },
            SecondaryButton {
                objectName: "BTN_Discard"
                visible: controller.hasTable
                text: Texts.get("CHINCHON_DISCARD")
                enabled: controller.mayThrow
                width: 304
            }
        ]
    }
}
