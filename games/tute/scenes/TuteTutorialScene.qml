import QtQuick
import engine
import shell
import tables

// How tute is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "tute"
        titles: "TUTE_TUTO_TITLE"
        more: Texts.get("TUTE_TUTO_MORE")

        TutorialPage {
            text: Texts.get("TUTE_TUTO_1")
            rule: text + "\n1 = 11  ·  3 = 10  ·  12 = 4  ·  11 = 3  ·  10 = 2"
            TaughtCards {
                cards: ["1-coin", "3-coin", "12-coin", "11-coin", "10-coin", "7-coin"]
                worths: [11, 10, 4, 3, 2, 0]
                cardWidth: 170
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("TUTE_TUTO_2")
            TaughtCards {
                cards: ["7-cup", "12-cup", "2-sword"]
                cardWidth: 200
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("TUTE_TUTO_3")
            Row {
                anchors.centerIn: parent
                spacing: 70
                TaughtCards {
                    cards: ["12-cup", "11-cup"]
                    cardWidth: 150
                    lit: true
                }
                TaughtCards {
                    cards: ["12-baton", "12-coin", "12-cup", "12-sword"]
                    cardWidth: 150
                }
            }
        }
        TutorialPage {
            text: Texts.get("TUTE_TUTO_4")
            TaughtCards {
                cards: ["7-sword", "1-sword"]
                cardWidth: 210
                lit: true
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("TUTE_TUTO_5")
            Picture {
                name: "chips"
                size: 300
                anchors.centerIn: parent
            }
        }
    }
}
