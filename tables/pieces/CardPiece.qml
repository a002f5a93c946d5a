import QtQuick
import shell

// A card of a PieceLayer.
Piece {
    id: piece

    property bool lit: isLit

    lifts: 0.1

    PlayingCard {
        width: piece.width
        face: piece.shown
        faceUp: piece.faceUp
        flips: !piece.isStill
        lit: piece.lit
        tint: piece.isDimmed ? Theme.dimmed : "white"
    }
    Picture {
        visible: piece.ribbon
        name: piece.ribbon ? "ribbon-" + piece.ribbon : ""
        width: piece.width * 1.06
        height: width * 0.24
        x: -piece.width * 0.03
        y: piece.height * 0.6
        fillMode: Image.Stretch
        antialiasing: true
    }
}
