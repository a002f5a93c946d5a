import QtQuick
import shell
import tables

// The table of a game with matches: what all tables share, the rules, the scores between rounds, and the end.
TableFrame {
    id: frame

    overlays: [
        IconButton {  // below the chat's button where scores lie beside it
            readonly property bool isBelow: frame.controller.sides.length > 0
            objectName: "BTN_Tutorial"
            visible: !frame.controller.hasWholeBar
            icon: "book-open"
            x: frame.corner.x + (isBelow ? frame.corner.width - 2 * width : -width) - 18
            y: frame.corner.y + (isBelow ? height + 14 : 0)
        },
        ScoreTable { controller: frame.controller },
        MatchEnd { controller: frame.controller }
    ]
}
