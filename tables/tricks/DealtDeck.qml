import QtQuick
import shell

// The deck pops up, its cards fly out, and it shrinks away.
Item {
    id: deck

    property bool deals: false
    property int cardWidth: 150

    x: 960 - cardWidth / 2
    y: 484 - cardWidth * 0.71
    width: cardWidth
    height: cardWidth * 1.42
    visible: scale > 0
    scale: 0
    onDealsChanged: {
        if (deals)
            show.restart();
    }

    Repeater {
        model: 4
        PlayingCard {
            required property int index
            faceUp: false
            width: deck.cardWidth
            y: (3 - index) * 4
        }
    }
    SequentialAnimation {
        id: show
        NumberAnimation {
            target: deck
            property: "scale"
            from: 0
            to: 1
            duration: 300
            easing.type: Easing.OutBack
        }
        PauseAnimation { duration: 350 }
        NumberAnimation {
            target: deck
            property: "scale"
            to: 0
            duration: 250
            easing.type: Easing.InBack
        }
    }
}
