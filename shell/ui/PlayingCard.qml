import QtQuick
import shell

// A card of either deck, as "K-heart". French: ranks A, 2 to 10, J, Q, K of heart, diamond, club or spade, and the suits
// joker and golden without a rank. Spanish: 1 to 12 of coin, cup, sword or baton. It turns over when faceUp changes.
Item {
    id: card

    property string face
    property string rank: face.split("-")[0]
    property string suit: face.split("-")[1] ?? (face || "joker")
    property bool faceUp: true
    property bool lit: false    // chosen, or just drawn
    property color tint: "white"  // of a card that cannot be played now: Theme.dimmed
    property bool plain: false  // the back without its star, for a number on it
    property bool flips: true   // else it is turned over at once

    property bool shownFace: faceUp  // follows half way through the turn
    readonly property real unit: width / 150

    width: 150
    height: width * 1.42

    // The picture has a clear margin, which keeps the edges smooth when the card lies askew.
    Picture {
        name: {
            if (!card.shownFace)
                return card.plain ? "card-plain" : "card-back";
            // From the face all at once: rank and suit follow one after the other.
            const [rank, suit = rank] = card.face ? card.face.split("-") : [card.rank, card.suit];
            return ["joker", "golden"].includes(suit) ? "card-" + suit : "card-" + rank + "-" + suit;
        }
        x: -4 * card.unit
        y: -4 * card.unit
        width: 158 * card.unit
        height: 225 * card.unit
        tint: card.tint
        antialiasing: true
        transform: Scale {
            id: turn
            origin.x: 79 * card.unit
        }
        Picture {
            visible: card.lit
            name: "card-lit"
            width: parent.width
            height: parent.height
            antialiasing: true
        }
    }

    Behavior on shownFace {
        enabled: card.flips
        SequentialAnimation {
            NumberAnimation {
                target: turn
                property: "xScale"
                to: 0
                duration: Theme.cardFlip / 2
                easing.type: Easing.InSine
            }
            PropertyAction {}
            NumberAnimation {
                target: turn
                property: "xScale"
                to: 1
                duration: Theme.cardFlip / 2
                easing.type: Easing.OutSine
            }
        }
    }
}
