import QtQuick
import shell
import tables

// A few cards in a tray on the cloth: the trick before, what somebody has declared.
Tray {
    id: tray

    property var cards: []  // "9-heart"
    readonly property real step: Math.min(44, (width - 24 - 92) / Math.max(1, cards.length - 1))

    visible: cards.length > 0
    width: 260
    height: 200

    Repeater {
        model: tray.cards.length
        PlayingCard {
            required property int index
            face: tray.cards[index] ?? ""
            flips: false
            width: 92
            x: (tray.width - 92 - (tray.cards.length - 1) * tray.step) / 2 + index * tray.step
            y: 10
        }
    }
}
