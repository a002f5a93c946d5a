import QtQuick
import shell
import tables

// A hand of draw poker around its middle. Held cards stand a little higher; what does not belong to a prize is dimmed; a
// scroll with the prize unrolls over it. If `touchable`, the controller hears CARD_0 to CARD_4.
Item {
    id: hand

    property var cards: []     // "K-heart", "joker", "golden"; "" face down
    property var held: []      // places
    property var prized: null  // places that make the prize; null: not known yet
    property bool touchable: false
    property int apart: 0      // milliseconds between the cards that turn over
    property int after: 0      // … and before the first of them
    property int cardWidth: 150
    property real step: cardWidth * 1.08
    property string heldText   // on each held card
    property string prize
    property string sum
    property string hue: "gold"
    property real scrollWidth: cardWidth * 3
    property bool drops: false  // the scroll falls into its place

    readonly property real span: cardWidth + 4 * step

    Repeater {
        model: 5
        Pressable {
            id: place
            required property int index
            property string face: hand.cards[index] ?? ""
            property string shown  // its face, also while it is being turned down
            readonly property bool isHeld: hand.held.includes(index)
            readonly property bool isPrized: hand.prized?.includes(index) ?? false

            objectName: "CARD_" + index
            enabled: hand.touchable
            isOnce: true
            width: hand.cardWidth
            height: card.height
            x: -hand.span / 2 + index * hand.step
            y: -height / 2 - (isHeld ? hand.cardWidth * 0.1 : 0)
            onFaceChanged: {
                if (face)
                    shown = face;
            }

            Behavior on face {
                enabled: hand.apart > 0
                SequentialAnimation {
                    PauseAnimation { duration: hand.after + hand.apart * place.index }
                    PropertyAction {}
                }
            }
            Behavior on y {
                NumberAnimation { duration: Theme.press }
            }
            PlayingCard {
                id: card
                face: place.shown
                faceUp: place.face
                width: parent.width
                lit: place.isPrized || (place.isHeld && hand.prized === null)
                tint: hand.prized !== null && !place.isPrized ? Theme.dimmed : "white"
            }
            Flat {
                visible: hand.heldText && place.isHeld && hand.prized === null
                width: Math.min(Math.max(label.implicitWidth + 40, 130), hand.step - 2)  // not over its neighbours
                height: 58
                x: (hand.cardWidth - width) / 2
                y: parent.height - 34
                color: Theme.gold
                line: 4
                borderColor: Theme.goldRim
                Label {
                    id: label
                    text: hand.heldText
                    size: 32
                    color: Theme.ink
                    width: parent.width - 20
                    horizontalAlignment: Text.AlignHCenter
                    anchors.centerIn: parent
                }
            }
        }
    }
    PrizeScroll {
        text: hand.prize
        prize: hand.sum
        hue: hand.hue
        drops: hand.drops
        width: hand.scrollWidth
        x: -width / 2
        y: -height * 0.42
    }
}
