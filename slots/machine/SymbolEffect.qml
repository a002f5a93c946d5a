import QtQuick

// What a symbol does in its cell or over several.
MachinePiece {
    property var pictures: []     // the symbol, or its parts from above
    property var frames: []       // seen one after the other in its place
    property real fps: 24
    property int loops: 1         // 0 for ever
    property real strength: 1
    property bool isOver: false   // the symbol stays seen below
    property int line: -1         // frames it in this line's colour; 0 in gold
}
