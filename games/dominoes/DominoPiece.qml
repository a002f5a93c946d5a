import QtQuick
import tables

// A tile on the table: it flies where its controller says, and turns on the way, also in somebody's hand.
Piece {
    id: piece

    shape: 2
    carriedAngle: angle
    easing: Easing.InOutCubic

    DominoTile {
        width: piece.width
        face: piece.faceUp ? piece.shown : ""
        lit: piece.isLit
        dimmed: piece.isDimmed
    }
}
