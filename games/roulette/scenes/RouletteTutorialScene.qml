import QtQuick
import engine
import shell
import tables
import roulette

// How roulette is played, and what the buttons beside its board do.
Scene {
    id: scene

    readonly property var tools: [["eye", "ROUL_TOOL_EYE"], ["question", "ROUL_TOOL_LIMITS"], ["chart-donut", "ROUL_TOOL_TRACK"],
                                  ["arrow-counter-clockwise", "ROUL_TOOL_UNDO"], ["eraser", "ROUL_TOOL_ERASE"], ["trash", "ROUL_TOOL_CLEAR"],
                                  ["repeat", "ROUL_TOOL_REPEAT"], ["infinity", "ROUL_TOOL_AUTO"]]
    readonly property var payouts: [[1, 35], [2, 17], [3, 11], [4, 8], [6, 5], [12, 2], [18, 1]]  // for so many numbers
    readonly property var lineIcons: ["arrow-counter-clockwise", "infinity"]

    TutorialPopup {
        game: "roulette"
        titles: "ROUL_TUTO_TITLE"

        TutorialPage {
            text: Texts.get("ROUL_TUTO_1")
            Row {
                anchors.centerIn: parent
                spacing: 90
                Repeater {
                    model: [[17], [17, 18], [17, 18, 20, 21]]
                    Item {  // a corner of the board, and the chip on it
                        id: bet
                        required property var modelData
                        width: 300
                        height: 300
                        Grid {
                            columns: 2
                            spacing: 8
                            anchors.centerIn: parent
                            Repeater {
                                model: [17, 18, 20, 21]
                                NumberDisc {
                                    required property int modelData
                                    number: modelData
                                    radius: 22
                                    width: 146
                                    isBright: bet.modelData.includes(modelData)
                                }
                            }
                        }
                        Picture {
                            name: "chip-gold"
                            size: 84
                            x: (bet.modelData.length > 1 ? 150 : 73) - 42
                            y: (bet.modelData.length > 2 ? 150 : 73) - 42 + (bet.modelData.length > 2 ? 0 : 40)
                        }
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("ROUL_TUTO_2")
            rule: Texts.get("ROUL_TUTO_2_RULE") + scene.payouts.map(pays => pays[0] + " → × " + pays[1]).join("  ·  ")
            Row {
                anchors.centerIn: parent
                spacing: 22
                Repeater {
                    model: scene.payouts
                    Plate {
                        id: pays
                        required property var modelData
                        width: 152
                        height: 250
                        radius: 30
                        surface: Surfaces.tool
                        Label {
                            text: pays.modelData[0]
                            size: 60
                            color: Theme.cream
                            y: 30
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                        }
                        Label {
                            text: "× " + pays.modelData[1]
                            size: 52
                            color: Theme.chips
                            y: 142
                            width: parent.width
                            horizontalAlignment: Text.AlignHCenter
                        }
                    }
                }
            }
        }
        TutorialPage {
            text: Texts.get("ROUL_TUTO_3")
            Grid {
                anchors.centerIn: parent
                columns: 2
                columnSpacing: 40
                rowSpacing: 10
                flow: Grid.TopToBottom
                rows: 4
                Repeater {
                    model: scene.tools
                    Row {
                        id: tool
                        required property var modelData
                        spacing: 24
                        Plate {
                            width: 84
                            height: 84
                            radius: Theme.buttonRadius
                            surface: Surfaces.tool
                            Icon {
                                name: tool.modelData[0]
                                line: scene.lineIcons.includes(name)
                                size: 48
                                anchors.centerIn: parent
                            }
                        }
                        Label {
                            text: Texts.get(tool.modelData[1])
                            color: Theme.ink
                            size: 34
                            width: 460
                            wrapMode: Text.WordWrap
                            anchors.verticalCenter: parent.verticalCenter
                        }
                    }
                }
            }
        }
    }
}
