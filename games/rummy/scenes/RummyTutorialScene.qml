import QtQuick
import engine
import shell
import tables

// How rummy is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "rummy"
        titles: "RUMMY_TUTO_TITLE"
        more: Texts.get("RUMMY_TUTO_MORE")

        TutorialPage {
            text: Texts.get("RUMMY_TUTO_1")
            Row {
                anchors.centerIn: parent
                spacing: 70
                TaughtCards {
                    cards: ["9-heart", "9-club", "9-spade"]
                    cardWidth: 170
                }
                TaughtCards {
                    cards: ["4-diamond", "5-diamond", "6-diamond"]
                    cardWidth: 170
                }
            }
        }
        TutorialPage {
            text: Texts.get("RUMMY_TUTO_2")
            Row {
                anchors.centerIn: parent
                spacing: 60
                PlayingCard {
                    faceUp: false
                    width: 230
                }
                TaughtCards {
                    cards: ["Q-heart"]
                    cardWidth: 230
                    lit: true
                }
            }
        }
        TutorialPage {
            text: Texts.get("RUMMY_TUTO_3")
            TaughtCards {
                cards: ["A-club", "K-heart", "7-spade"]
                worths: [11, 10, 7]
                cardWidth: 210
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("RUMMY_TUTO_4")
            Picture {
                name: "chips"
                size: 300
                anchors.centerIn: parent
            }
        }
    }
}
