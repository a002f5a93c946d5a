import QtQuick
import shell

// Cards in a tutorial, with what they count below them.
Row {
    id: row

    property var cards: []  // "9-heart"
    property var worths: []
    property int cardWidth: 150
    property bool lit: false

    spacing: 14

    Repeater {
        model: row.cards.length
        PlayingCard {
            id: card
            required property int index
            face: row.cards[index]
            width: row.cardWidth
            lit: row.lit
            Flat {
                visible: card.index < row.worths.length
                width: 66
                height: 44
                color: Theme.night
                line: 3
                borderColor: Theme.gold
                anchors.horizontalCenter: parent.horizontalCenter
                y: parent.height - 26
                Label {
                    text: row.worths[card.index] ?? ""
                    size: 28
                    color: Theme.chips
                    anchors.centerIn: parent
                }
            }
        }
    }
}
