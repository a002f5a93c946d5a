import QtQuick
import shell

// A few small cards in a row, as they are told of.
Row {
    id: row

    property var cards: []

    spacing: 6
    Repeater {
        model: row.cards
        PlayingCard {
            required property string modelData
            width: 56
            rank: modelData.split("-")[0]
            suit: modelData.split("-")[1]
        }
    }
}
