import QtQuick
import shell

// What pays at a small game, the most first. A touch takes it away.
Pressable {
    id: sheet

    property var game: null
    readonly property var rows: game?.pays ?? []
    readonly property real each: Math.min(74, 640 / Math.max(1, rows.length))

    objectName: "BTN_SmallPays"
    visible: rows.length > 0 && game.hasPays
    width: 640
    height: 660

    Plate {
        anchors.fill: parent
        radius: 34
        line: 5
        surface: Surfaces.night
    }
    Column {
        x: 12
        y: 10
        Repeater {
            model: sheet.rows.length
            Item {
                id: row
                required property int index
                readonly property var of: sheet.rows[index] ?? {}
                width: 616
                height: sheet.each
                Flat {
                    width: parent.width
                    height: parent.height - 6
                    radius: 20
                    color: Qt.alpha(Theme.hollow, 0.6)
                    line: 0
                }
                Row {
                    x: 16
                    y: (parent.height - 6 - height) / 2
                    spacing: 6
                    Repeater {
                        model: row.of.pictures ?? []
                        Picture {
                            required property string modelData
                            name: modelData
                            size: sheet.each - 14
                        }
                    }
                }
                Label {
                    text: row.of.name ? Texts.get(row.of.name) : ""
                    size: 32
                    x: 22
                    width: 400
                    height: parent.height - 6
                    verticalAlignment: Text.AlignVCenter
                }
                Label {
                    text: row.of.brings ? Texts.get(row.of.brings) : Texts.amount(row.of.sum ?? 0)
                    size: row.of.brings ? 28 : 36
                    color: Theme.chips
                    x: 250
                    width: 348
                    height: parent.height - 6
                    horizontalAlignment: Text.AlignRight
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
    }
}
