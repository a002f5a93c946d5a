import QtQuick
import engine
import shell
import tables
import chinchon

// Deck, pile and the place to close in the middle; after a close the melds lie there. My hand below.
Scene {
    ChinchonController { id: controller }
    MatchFrame {
        id: frame
        controller: controller
        // It goes round to the right.
        places: {
            const all = SeatPlaces.around(controller.seats.length);
            return [...all.slice(0, 1), ...all.slice(1).reverse()];
        }

        Item {
            visible: controller.hasTable && controller.hasPiles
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
            Picture {  // the last card may be taken as well
                visible: controller.mayDraw
                name: "glow"
                size: 374
                x: 960 - width / 2
                y: 484 - height / 2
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
        Label {
            visible: controller.bet > 0 && controller.hasTable
            text: Texts.get("RULE_BET") + "  " + Texts.amount(controller.bet)
            size: 32
            color: Theme.mist
            x: 780 - width  // left of the largest pot
            y: 274
        }
        PieceLayer {
            visible: controller.hasTable
            pieces: controller.cards
            delegate: ChinchonCard {
                closes: Boolean(controller.closing) && shown === controller.closing
                isDrawn: Boolean(controller.drawn) && shown === controller.drawn && !controller.mayClose
            }
        }
        Repeater {
            model: controller.ends.length
            IconButton {
                required property int index
                readonly property var end: controller.ends[index] ?? {}
                objectName: "BTN_Add_" + end.number
                icon: "plus"
                lineIcon: true
                width: 84
                height: 84
                x: (end.x ?? 0) - width / 2
                y: (end.y ?? 0) - height / 2
            }
        }

        tools: IconButton {
            objectName: "BTN_Sort"
            visible: controller.hasTable
            icon: controller.isBySuit ? "sort-ascending" : "cards"
        }
        actions: [
            GameButton {
                objectName: "BTN_Close"
                rank: controller.closesNow && !controller.closesOut ? "primary" : "secondary"
                visible: controller.mayClose
                text: Texts.get("CHINCHON_CLOSE")
                enabled: controller.closesNow
                width: 304
            },
            GameButton {
                objectName: "BTN_Discard"
                rank: controller.mayThrow && (!controller.closesNow || controller.closesOut) ? "primary" : "secondary"
                visible: controller.mayClose
                text: Texts.get("CHINCHON_DISCARD")
                enabled: controller.mayThrow
                width: 304
            }
        ]
        overlays: RoundBanner {
            text: Texts.get("CHINCHON_CHINCHON")
            shown: controller.isChinchon
        }
    }
}
