import QtQuick
import tables

// All cards or tiles of a table, each an item that stays the same wherever it lies. `delegate` says how one looks:
//   PieceLayer { pieces: controller.cards }
//   PieceLayer { pieces: controller.tiles; delegate: DominoPiece {} }
Item {
    id: layer

    property Pieces pieces
    property alias delegate: all.delegate

    // Those that a finger carries, from left to right, which of them it holds, and where it is.
    property var carried: []
    property int held: 0
    property real fingerX: 0
    property real fingerY: 0

    width: 1920
    height: 1080

    function follow(finger: point) {
        fingerX = finger.x;
        fingerY = finger.y;
    }
    function pick(index: int, finger: point) {
        follow(finger);
        const picked = pieces.pick(index);
        held = picked.indexOf(index);
        carried = picked;
    }
    function letGo() {
        carried = [];
    }

    Repeater {
        id: all
        model: layer.pieces
        delegate: CardPiece {}
    }
}
