import QtQuick
import shell
import minigames

// What pays, the most first, in two columns over a game. A touch anywhere takes it away.
CloseArea {
    id: sheet

    required property MinigameController game
    property var pictures: []  // of the figures

    readonly property int rows: Math.ceil(game.pays.length / 2)
    readonly property int first: game.pays[0]?.name ? 400 : 338  // column's width: the longest names are among the best hands

    objectName: "BTN_MiniPaysClose"
    visible: game.hasPays
    x: 12
    y: -6
    width: 736
    height: 380  // and the buttons below, with their edges

    Flat {
        anchors.fill: parent
        radius: 36
        color: "#2A1466"
    }
    Grid {
        flow: Grid.TopToBottom
        rows: sheet.rows
        spacing: 8
        x: 6
        y: 8
        Repeater {
            model: sheet.game.pays.length
            Flat {
                id: row
                required property int index
                readonly property var pays: sheet.game.pays[index] ?? { name: "", figures: [], sum: 0 }
                width: index < sheet.rows ? sheet.first : 716 - sheet.first
                height: 338 / Math.max(1, sheet.rows) - 8
                radius: 20
                color: "#3A0F52"
                line: 3
                borderColor: Qt.alpha(Theme.gold, 0.6)
                Row {
                    x: 14
                    spacing: 4
                    anchors.verticalCenter: parent.verticalCenter
                    Repeater {
                        model: row.pays.figures.length
                        Row {
                            id: place
                            required property int index
                            readonly property bool isOther: index === 2 && row.pays.figures.length === 4  // two of these or two of those
                            spacing: 6
                            Rectangle {
                                visible: place.isOther
                                width: 3
                                height: 36
                                color: Theme.mist
                                rotation: 15
                                anchors.verticalCenter: parent.verticalCenter
                            }
                            Picture {
                                name: sheet.pictures[row.pays.figures[place.index]] ?? ""
                                size: row.pays.figures.length > 3 ? 44 : 52
                            }
                        }
                    }
                }
                Label {
                    text: row.pays.name ? Texts.get(row.pays.name) : ""
                    size: Theme.least
                    x: 18
                    width: sum.x - x - 8
                    height: parent.height
                }
                Label {
                    id: sum
                    text: Texts.amount(row.pays.sum)
                    size: 34
                    color: Theme.chips
                    width: Math.min(Math.ceil(implicitWidth), 150)
                    height: parent.height
                    x: parent.width - width - 16
                }
            }
        }
    }
    Label {
        text: Texts.get("JACKPOT_BY_CHANCE")
        size: Theme.least
        strong: false
        width: parent.width
        y: 342
        horizontalAlignment: Text.AlignHCenter
    }
}
