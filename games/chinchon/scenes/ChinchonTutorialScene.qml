import QtQuick
import engine
import shell
import tables

// How chinchón is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "chinchon"
        titles: "CHINCHON_TUTO_TITLE"
        more: Texts.get("CHINCHON_TUTO_MORE")

        TutorialPage {
            text: Texts.get("CHINCHON_TUTO_1")
            Row {
                anchors.centerIn: parent
                spacing: 70
                TaughtCards {
                    cards: ["5-baton", "5-cup", "1-coin"]
                    cardWidth: 170
                }
                TaughtCards {
                    cards: ["6-sword", "7-sword", "10-sword"]
                    cardWidth: 170
                }
            }
        }
        TutorialPage {
            text: Texts.get("CHINCHON_TUTO_2")
            Row {
                anchors.centerIn: parent
                spacing: 60
                PlayingCard {
                    faceUp: false
                    width: 230
                }
                TaughtCards {
                    cards: ["12-cup"]
                    cardWidth: 230
                    lit: true
                }
            }
        }
        TutorialPage {
            text: Texts.get("CHINCHON_TUTO_3")
            Row {
                anchors.centerIn: parent
                spacing: 44
                TaughtCards {
                    cards: ["4-cup", "5-cup", "6-cup", "7-cup"]
                    cardWidth: 128
                }
                TaughtCards {
                    cards: ["2-baton", "2-sword", "2-coin"]
                    cardWidth: 128
                }
            }
        }
        TutorialPage {
            text: Texts.get("CHINCHON_TUTO_4")
            TaughtCards {
                cards: ["3-sword", "11-baton", "1-coin"]
                worths: [3, 10, 25]
                cardWidth: 210
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("CHINCHON_TUTO_5")
            TaughtCards {
                cards: ["1-cup", "2-cup", "3-cup", "4-cup", "5-cup", "6-cup", "7-cup"]
                cardWidth: 140
                lit: true
                anchors.centerIn: parent
            }
        }
    }
}
