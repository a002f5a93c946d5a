import QtQuick
import engine
import shell
import tables

// How parcheesi is played, for whoever sits down to it for the first time.
Scene {
    component Pictures: Row {
        property var names
        spacing: 40
        anchors.centerIn: parent
        Repeater {
            model: parent.names
            Picture {
                required property string modelData
                name: modelData
                size: modelData.startsWith("die") ? 190 : 300
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    TutorialPopup {
        game: "parcheesi"
        titles: "PARCHIS_TUTO_TITLE"
        more: Texts.get("PARCHIS_TUTO_MORE")

        TutorialPage {
            text: Texts.get("PARCHIS_TUTO_1")
            Pictures { names: ["die-5", "pawn-red"] }
        }
        TutorialPage {
            text: Texts.get("PARCHIS_TUTO_2")
            Pictures { names: ["die-3", "die-6"] }
        }
        TutorialPage {
            text: Texts.get("PARCHIS_TUTO_3")
            Pictures { names: ["pawn-blue", "pawn-blue"] }
        }
        TutorialPage {
            text: Texts.get("PARCHIS_TUTO_4")
            Pictures { names: ["chips"] }
        }
    }
}
