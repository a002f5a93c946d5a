import QtQuick
import engine
import shell
import tables

// How poker is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "poker"
        titles: "POKER_TUTO_TITLE"

        TutorialPage {
            text: Texts.get("POKER_TUTO_1")
            TaughtCards {
                cards: ["K-spade", "Q-heart"]
                cardWidth: 220
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("POKER_TUTO_2")
            TaughtCards {
                cards: ["K-heart", "9-spade", "9-diamond", "4-club", "7-heart"]
                cardWidth: 190
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("POKER_TUTO_3")
            Picture {
                name: "chips"
                size: 300
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("POKER_TUTO_4")
            TaughtCards {
                cards: ["K-spade", "K-heart", "9-spade", "9-diamond", "Q-heart"]
                cardWidth: 190
                lit: true
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("POKER_TUTO_5")
            Picture {
                name: "chip-gold"
                size: 300
                anchors.centerIn: parent
            }
        }
    }
}
