import QtQuick
import engine
import shell
import tables

// How belote is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "belote"
        titles: "BELOTE_TUTO_TITLE"
        more: Texts.get("BELOTE_TUTO_MORE")

        TutorialPage {
            text: Texts.get("BELOTE_TUTO_1")
            TaughtCards {
                cards: ["9-heart"]
                cardWidth: 240
                lit: true
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("BELOTE_TUTO_2")
            rule: text + "\nJ = 20  ·  9 = 14  ·  A = 11  ·  10 = 10  ·  K = 4  ·  Q = 3\nA = 11  ·  10 = 10  ·  K = 4  ·  Q = 3  ·  J = 2"
            Column {
                anchors.centerIn: parent
                spacing: 34
                TaughtCards {
                    cards: ["J-spade", "9-spade", "A-spade", "10-spade", "K-spade", "Q-spade"]
                    worths: [20, 14, 11, 10, 4, 3]
                    cardWidth: 124
                    lit: true
                }
                TaughtCards {
                    cards: ["A-heart", "10-heart", "K-heart", "Q-heart", "J-heart", "9-heart"]
                    worths: [11, 10, 4, 3, 2, 0]
                    cardWidth: 124
                }
            }
        }
        TutorialPage {
            text: Texts.get("BELOTE_TUTO_3")
            TaughtCards {
                cards: ["A-diamond", "8-diamond", "7-spade"]
                cardWidth: 200
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("BELOTE_TUTO_4")
            Row {
                anchors.centerIn: parent
                spacing: 90
                TaughtCards {
                    cards: ["K-spade", "Q-spade"]
                    cardWidth: 170
                    lit: true
                }
                TaughtCards {
                    cards: ["10-club", "9-club", "8-club"]
                    cardWidth: 170
                }
            }
        }
        TutorialPage {
            text: Texts.get("BELOTE_TUTO_5")
            Picture {
                name: "chips"
                size: 300
                anchors.centerIn: parent
            }
        }
    }
}
