import QtQuick
import engine
import shell
import tables
import dominoes

// How dominoes is played, for whoever sits down to it for the first time.
Scene {
    TutorialPopup {
        game: "dominoes"
        titles: "DOMINOES_TUTO_TITLE"
        more: Texts.get("DOMINOES_TUTO_MORE")

        TutorialPage {
            text: Texts.get("DOMINOES_TUTO_1")
            TaughtTiles {
                tiles: ["4-6", "6-6", "6-3", "3-5"]
                tileWidth: 140
                litTile: 3
                spacing: 8
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("DOMINOES_TUTO_2")
            TaughtTiles {
                tiles: ["", "", "", "", ""]
                tileWidth: 140
                spacing: 26
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("DOMINOES_TUTO_3")
            TaughtTiles {
                tiles: ["1-2", "4-4", "0-5"]
                tileWidth: 150
                spacing: 40
                anchors.centerIn: parent
            }
        }
        TutorialPage {
            text: Texts.get("DOMINOES_TUTO_4")
            Picture {
                name: "chips"
                size: 300
                anchors.centerIn: parent
            }
        }
    }
}
