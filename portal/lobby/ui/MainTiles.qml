import QtQuick
import shell
import portal

// The two large places of every player's lobby.
Item {
    id: main

    property var tiles: []

    anchors.fill: parent

    Row {
        objectName: "MainShortcuts"
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 21  // below the lights
        spacing: Theme.tileGap

        Repeater {
            model: main.tiles
            BigTile {
                id: tile
                required property int index
                required property var modelData

                objectName: modelData.name
                hue: index === 0 ? "coral" : "violet"
                title: index === 0 ? shortcut.title : Texts.get("LOBBY_OTHERS_TITLE")
                note: {
                    if (shortcut.status === "failed")
                        return Texts.get("LOBBY_DOWNLOAD_FAILED_NOTE");
                    if (["remote", "loading"].includes(shortcut.status))
                        return Texts.get("LOBBY_DOWNLOAD_NOTE", Math.max(1, Math.round(shortcut.size)));
                    return Texts.get(index === 0 ? "LOBBY_BINGO_NOTE" : "LOBBY_OTHERS_NOTE");
                }
                action: {
                    if (shortcut.status === "loading")
                        return Texts.get("PERCENT", Math.floor(100 * shortcut.progress));
                    return Texts.get(index === 0 ? "LOBBY_PLAY" : "LOBBY_SEE_ALL");
                }
                rank: index === 0 ? "primary" : "quiet"

                ShortcutComponent {
                    id: shortcut
                    shortcut: tile.modelData
                }
                Loader {
                    width: tile.width
                    sourceComponent: [bingo, others][tile.index]
                }
                LobbyItemAnimation {
                    target: tile
                    playOnAwake: true
                    index: tile.index
                    delayFactor: 120
                }
            }
        }
    }
    ArrowTutorial {
        visible: main.tiles.length > 0
        size: 100
        x: parent.width / 2 - Theme.tileGap / 2 - 184 - width / 2  // between the balls and the golden button
        y: parent.height / 2 + 185 - height - 2 * Theme.floatHeight
    }

    Component {
        id: bingo
        Item {
            Picture {
                name: "bingo"
                width: 640
                height: 480
                y: -58
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.horizontalCenterOffset: -36
            }
        }
    }
    Component {
        id: others
        Item {
            Picture {
                name: "rummy"
                width: 400
                height: 330
                x: 30
                y: -36
            }
            Picture {
                name: "roulette"
                size: 316
                x: 530
                y: 10
            }
            Picture {
                name: "dominoes"
                width: 220
                height: 200
                x: 80
                y: 250
            }
            Picture {
                name: "slots"
                size: 250
                x: 320
                y: 190
            }
            Picture {
                name: "die"
                size: 130
                x: 636
                y: 312
            }
        }
    }
}
