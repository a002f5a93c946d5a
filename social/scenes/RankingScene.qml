import QtQuick
import engine
import shell
import social

// Who has won most: three periods on top, the podium and the player's own place at the left, the others at the right.
Scene {
    id: scene

    LeaderboardsController { id: boards }

    KeyFence {
        id: ground
        anchors.fill: parent
        closed: boards.isShown
        opacity: boards.isShown
        onBack: back.clicked()
        Behavior on opacity {
            NumberAnimation { duration: Theme.panelIn }
        }

        MouseArea {  // what lies below takes no touch
            anchors.fill: parent
            onWheel: wheel => wheel.accepted = true
        }
        Backdrop { calm: 0.5 }
        Item {
            width: 926
            height: 260
            clip: true
            Lights {
                width: scene.width
                y: 112
            }
        }
        BarGround {}
        IconButton {
            id: back
            objectName: "BTN_BackButton"
            icon: boards.game.prefix === "veltragames" ? "house" : "caret-left"
            x: Fit.left + 48
            y: 14
        }
        Title {
            text: Texts.get("RANKING_CHIPS_WON")
            x: Fit.left + 172
            y: 28
            width: periods.x - x - 40
            horizontalAlignment: Text.AlignLeft
        }
        Row {
            id: periods
            x: scene.width - width - Fit.right - 48
            y: 20
            spacing: 16
            Repeater {
                model: [[2, Texts.get("RANKING_WEEK")], [1, Texts.get("RANKING_MONTH")], [0, Texts.get("RANKING_EVER")]]
                Tab {
                    required property var modelData
                    objectName: "TAB_Period"
                    text: modelData[1]
                    current: modelData[0] === boards.period
                    width: 268
                    height: 84
                    onClicked: select(modelData[0])
                }
            }
        }
        LeaderPodium {
            players: boards.podium
            isShown: boards.isShown && !boards.isReading
            x: Fit.left + 68
            y: scene.height - 818
        }
        Loader {
            active: boards.isReading
            x: Fit.left + 428
            y: scene.height - 450
            sourceComponent: Spinner { size: 90 }
        }
        RankRow {
            place: boards.me.place === undefined ? "…" : boards.me.place || Texts.get("RANKING_NO_PLACE")
            player: boards.me
            note: boards.me.percent > 0 && boards.me.percent <= 50 ? Texts.get("RANKING_TOP", boards.me.percent) : ""
            mine: true
            enabled: false
            x: Fit.left + 32
            y: scene.height - 146
            width: 852
            height: 112
        }
        Panel {
            id: panel
            paper: false
            x: 926
            y: 160
            width: scene.width - x - Math.max(48, Fit.right)
            height: scene.height - 100

            Pressable {
                id: head
                objectName: "BTN_Games"
                x: 36
                y: 28
                width: parent.width - 72
                height: 108
                Plate {
                    anchors.fill: parent
                    radius: 32
                    lip: 6
                    line: 3
                    surface: People.sunk
                }
                Picture {
                    name: boards.game.picture ?? ""
                    size: 84
                    x: 24
                    y: 9
                }
                Label {
                    text: Texts.get(boards.game.title ?? "")
                    size: 42
                    x: 132
                    width: parent.width - x - 100
                    height: 102
                    verticalAlignment: Text.AlignVCenter
                }
                Icon {
                    name: boards.isChoosing ? "caret-up" : "caret-down"
                    line: true
                    size: 44
                    x: parent.width - 74
                    y: 28
                }
                FocusRing {
                    control: head
                    radius: 36
                }
            }
            Flickable {
                visible: boards.isChoosing
                x: 24
                y: 148
                width: parent.width - 48
                height: scene.height - panel.y - y
                contentHeight: games.height + 40
                boundsBehavior: Flickable.StopAtBounds
                clip: true
                Grid {
                    id: games
                    x: 12
                    y: 12
                    columns: 2
                    spacing: 22
                    Repeater {
                        model: boards.games
                        GameChoice {
                            required property var modelData
                            required property int index
                            objectName: "BTN_Game"
                            name: Texts.get(modelData.title)
                            picture: modelData.picture
                            hue: modelData.hue
                            width: (head.width - games.spacing) / 2
                            onClicked: select(index)
                        }
                    }
                }
            }
            ScrollList {
                visible: !boards.isChoosing
                enabled: !boards.isReading
                opacity: boards.isReading ? 0.3 : 1  // it is still that of the time or game before
                Behavior on opacity {
                    NumberAnimation { duration: Theme.slide }
                }
                x: 36
                y: 154
                width: parent.width - 72
                height: scene.height - panel.y - y
                rows: boards.players
                cellSize: 104
                spacing: 12
                padding: 6
                delegate: RankRow {
                    required property int row
                    required property var cell
                    objectName: "BTN_Player"
                    place: cell.place
                    player: cell
                    mine: cell.id === boards.me.id
                    onClicked: select(row)
                }
            }
            Column {
                visible: !boards.isReading && (boards.isChoosing ? boards.hasFailed && !boards.games.length
                    : !boards.hasPlayers)
                x: 36
                y: 340
                width: parent.width - 72
                spacing: Theme.edge
                Words {
                    text: Texts.get(boards.hasFailed ? "ERROR_OTHER" : "RANKING_EMPTY")
                    size: Theme.body
                    color: Theme.mist
                }
                PrimaryButton {
                    objectName: "BTN_Again"
                    visible: boards.hasFailed
                    text: Texts.get("RETRY")
                    width: 420
                    anchors.horizontalCenter: parent.horizontalCenter
                }
            }
        }
    }
}
