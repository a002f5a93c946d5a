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
    HoverHandler { id: pointer }
}
