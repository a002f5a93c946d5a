import tables

// A tile on the table: it flies where its controller says.
Piece {
    id: piece

    shape: 2

    DominoTile {
        width: piece.width
        face: piece.faceUp ? piece.shown : ""
        lit: piece.isLit
        dimmed: piece.isDimmed
    }
}
