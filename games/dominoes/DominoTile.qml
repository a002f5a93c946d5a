import QtQuick
import shell

// A tile, upright or turned by quarters: "2-5" has the 2 above. Lit when chosen, dimmed when it cannot be played.
Item {
    id: tile

    property string face  // "" is the back
    property bool lit: false
    property bool dimmed: false

    readonly property var halves: face.split("-").map(Number)
    readonly property bool isTurned: halves[0] > halves[1]  // pictures have the smaller half above

    width: 100
    height: width * 2

    Flat {
        visible: tile.lit
        anchors.fill: parent
        anchors.margins: -7
        radius: tile.width * 0.25
        color: Theme.gold
        line: 0
    }
    Picture {
        name: tile.face ? "domino-" + Math.min(...tile.halves) + "-" + Math.max(...tile.halves) : "domino-back"
        width: parent.width * 1.08
        height: parent.height * 1.04
        anchors.centerIn: parent
        rotation: tile.isTurned ? 180 : 0
        tint: tile.dimmed ? Theme.dimmed : "white"
    }
}
