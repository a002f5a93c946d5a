import QtQuick
import shell
import tables

// A card on the table of chinchón. In my hand it grows under the finger; the one to close with has a glow of its own.
CardPiece {
    id: card

    property bool closes: false
    property bool isDrawn: false  // just now

    readonly property bool isMine: level >= 100
    readonly property bool isTouched: isMine && canTouch && !isDimmed && !isCarried && (isLit || pointer.hovered)

    lit: isLit || (isMine && (isDrawn || closes))
    grown: isTouched ? 1.33 : 1
    Behavior on grown {
        enabled: !card.isStill
        NumberAnimation { duration: 330 }
    }

    Picture {
        visible: card.closes
        z: -1
        name: "glow"
        width: card.width * 2.6
        height: card.height * 2
        anchors.centerIn: parent
    }
    Flat {  // nothing in its picture tells
        visible: card.shown === "1-coin" && card.faceUp
        x: card.width * 0.04
        y: card.height * 0.84
        width: card.width * 0.74
        height: card.width * 0.19
        color: Theme.gold
        line: 0
        Label {
            text: Texts.get("CHINCHON_WILD")
            size: Math.max(1, parent.height * 0.78)
            color: Theme.ink
            anchors.centerIn: parent
        }
    }
    HoverHandler { id: pointer }
}
