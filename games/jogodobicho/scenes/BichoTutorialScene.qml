import QtQuick
import engine
import shell
import tables
import jogodobicho

// How jogo do bicho is played, and who wins its jackpot.
Scene {
    TutorialPopup {
        game: "jogodobicho"
        titles: "BICHO_TUTO_TITLE"

        TutorialPage {
            text: Texts.get("BICHO_TUTO_1")
            Row {
                anchors.centerIn: parent
                spacing: 50
                Repeater {
                    model: [[1, "01 02 03 04"], [2, "05 06 07 08"], [12, "45 46 47 48"], [25, "97 98 99 00"]]
                    Column {
                        id: animal
                        required property var modelData
                        spacing: 20
                        AnimalPicture {
                            animal: animal.modelData[0]
                            size: 220
                            anchors.horizontalCenter: parent.horizontalCenter
                        }
                        Label {
                            text: animal.modelData[1]
                            color: Theme.ink
                            size: 40
                        }
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("BICHO_TUTO_2")
            Row {
                anchors.centerIn: parent
                spacing: 40
                Repeater {
                    model: [5, 16, 21]
                    AnimalPicture {
                        required property int modelData
                        animal: modelData
                        size: 210
                    }
                }
                Plate {
                    width: 300
                    height: 190
                    radius: 36
                    surface: Surfaces.tool
                    anchors.verticalCenter: parent.verticalCenter
                    Label {
                        text: "2 7 4 5"
                        size: 76
                        color: Theme.cream
                        anchors.centerIn: parent
                        anchors.verticalCenterOffset: -4
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("BICHO_TUTO_3")
            Row {
                anchors.centerIn: parent
                spacing: 30
                Repeater {
                    model: [15, 17, 9, 3, 13]
                    Column {
                        id: place
                        required property int modelData
                        required property int index
                        spacing: 14
                        AnimalPicture {
                            animal: place.modelData
                            size: 190
                        }
                        Label {
                            text: Texts.get("BICHO_PLACE", place.index + 1)
                            color: place.index ? Theme.inkSoft : Theme.goldEdge
                            size: 38
                            anchors.horizontalCenter: parent.horizontalCenter
                        }
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("BICHO_TUTO_4")
            Row {
                anchors.centerIn: parent
                spacing: 60
                Repeater {
                    model: ["0 8 4 5", "2 7 4 5"]
                    Plate {
                        required property string modelData
                        required property int index
                        width: 340
                        height: 200
                        radius: 36
                        surface: index ? Surfaces.primary : Surfaces.tool
                        anchors.verticalCenter: parent.verticalCenter
                        Label {
                            text: parent.modelData
                            size: 84
                            color: parent.index ? Theme.ink : Theme.cream
                            anchors.centerIn: parent
                            anchors.verticalCenterOffset: -4
                        }
                    }
                }
                Picture {
                    name: "cup"
                    size: 240
                }
            }
        }
    }
}
