import QtQuick
import shell

// What pays, the dearest first: a name, an example, how many times the stake, and how much that is now.
Column {
    id: rows

    property var prizes: []  // name, cards, times, sum, lit: I have it now
    property int rowHeight: 69

    spacing: 6
    Repeater {
        model: rows.prizes.length
        Item {
            id: row
            required property int index
            readonly property var prize: rows.prizes[index] ?? {}
            readonly property bool lit: prize.lit ?? false
            width: rows.width
            height: rows.rowHeight
            Flat {
                anchors.fill: parent
                radius: 20
                color: row.lit ? Theme.gold : Qt.alpha(Theme.dark, row.index % 2 ? 0.18 : 0.36)
                line: row.lit ? 4 : 0
                borderColor: Theme.goldRim
            }
            Label {
                text: row.prize.name ?? ""
                color: row.lit ? Theme.ink : Theme.cream
                x: 22
                width: parent.width - 478
                height: parent.height
                verticalAlignment: Text.AlignVCenter
            }
            Repeater {
                model: row.prize.cards ?? []
                PlayingCard {
                    required property string modelData
                    required property int index
                    face: modelData
                    width: 42
                    x: row.width - 448 + index * 33
                    y: (row.height - height) / 2
                }
            }
            Label {
                text: row.prize.times ?? ""
                size: Theme.least
                strong: false
                color: row.lit ? Theme.ink : Theme.mist
                x: parent.width - 262
                width: 92
                height: parent.height
                horizontalAlignment: Text.AlignRight
                verticalAlignment: Text.AlignVCenter
            }
            Label {
                text: row.prize.sum ?? ""
                size: 38
                color: row.lit ? "#7A2E00" : Theme.chips
                x: parent.width - 162
                width: 144
                height: parent.height
                horizontalAlignment: Text.AlignRight
                verticalAlignment: Text.AlignVCenter
            }
        }
    }
}
