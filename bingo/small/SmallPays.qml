import QtQuick
import shell

// What pays at a small game, the most first. A touch on a hand tells it in a sentence; any other takes the list away.
CloseArea {
    id: area

    property var game: null
    readonly property var rows: game?.pays ?? []
    property int told: -1
    readonly property int forWords: 40
    readonly property int forChance: 44
    readonly property real each: Math.min(74, (640 - forChance - (told < 0 ? 0 : forWords)) / Math.max(1, rows.length))

    objectName: "BTN_SmallPays"
    visible: rows.length > 0 && game.hasPays
    onVisibleChanged: told = -1

    Plate {
        x: 20
        y: 118
        width: 640
        height: 660
        radius: 34
        line: 5
        surface: Surfaces.night
        Column {
            x: 12
            y: 10
            Repeater {
                model: area.rows.length
                Touchable {
                    id: row
                    required property int index
                    readonly property var of: area.rows[index] ?? {}
                    readonly property bool isTold: index === area.told
                    readonly property real line: area.each - 6
                    objectName: "ROW_SmallPays"
                    isOnce: true
                    enabled: Boolean(of.tells)
                    width: 616
                    height: area.each + (isTold ? area.forWords : 0)
                    onClicked: area.told = isTold ? -1 : index
                    Flat {
                        width: parent.width
                        height: parent.height - 6
                        radius: 20
                        color: row.isTold ? "#2C52A8" : Qt.alpha(Theme.hollow, 0.6)
                        line: 0
                    }
                    Row {
                        x: 16
                        y: (row.line - height) / 2
                        spacing: 6
                        Repeater {
                            model: row.of.pictures ?? []
                            Picture {
                                required property string modelData
                                name: modelData
                                size: area.each - 14
                            }
                        }
                    }
                    Label {
                        text: row.of.name ? Texts.get(row.of.name) : ""
                        size: 32
                        x: 22
                        width: 276
                        height: row.line
                    }
                    Repeater {
                        model: row.of.cards ?? []
                        PlayingCard {
                            required property string modelData
                            required property int index
                            face: modelData
                            width: 34
                            x: 308 + 29 * index
                            y: (row.line - height) / 2
                        }
                    }
                    Label {
                        text: row.of.brings ? Texts.get(row.of.brings) : Texts.amount(row.of.sum ?? 0)
                        size: row.of.brings ? 28 : 36
                        color: Theme.chips
                        x: row.of.cards?.length ? 470 : 250
                        width: 598 - x
                        height: row.line
                        horizontalAlignment: Text.AlignRight
                    }
                    Label {
                        visible: row.isTold
                        text: row.of.tells ? Texts.get(row.of.tells) : ""
                        size: 28
                        strong: false
                        x: 22
                        y: row.line - 6
                        width: 576
                        height: area.forWords
                    }
                }
            }
        }
        Label {
            text: Texts.get("JACKPOT_BY_CHANCE")
            size: Theme.least
            strong: false
            x: 12
            y: 650 - area.forChance
            width: 616
            height: area.forChance
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
