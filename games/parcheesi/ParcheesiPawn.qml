import QtQuick
import engine
import shell
import tables

// A pawn of the board: it hops from cell to cell. Its mark says more than its colour: it is "chosen", "threatened" by the
// chosen one, has just "returned" to its nest, or is "shaken" because it cannot move. Lit, it waits to be chosen. A finger
// meets its slim figure, which leaves the cells beside it free; the picture is wider.
Piece {
    id: pawn

    readonly property string mark: ribbon

    objectName: "PAWN_" + index
    shape: 1.7
    onPlaceXChanged: hop()
    onPlaceYChanged: hop()
    onMarkChanged: {
        if (mark === "shaken")
            shaking.restart();
    }

    function hop() {
        if (!isStill && !isGone && duration < 150)
            hopping.restart();
    }

    Item {
        id: body
        readonly property real size: pawn.width * 2.1
        width: size
        height: size
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        transform: Translate { id: leap }
        opacity: pawn.isGone ? 0 : 1
        Behavior on opacity {
            enabled: !pawn.isStill
            NumberAnimation { duration: pawn.duration }
        }

        Picture {
            visible: pawn.mark === "chosen" || pawn.mark === "returned"
            name: visible ? "glow" : ""
            size: body.size * 1.9
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height * 0.8 - height / 2
        }
        Ring {  // where it stands
            width: body.size * 0.6
            height: width * 0.76
            thickness: body.size * 0.03
            color: Theme.ink
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height * 0.82 - height / 2
        }
        Ring {  // its lit base
            objectName: "LIT_" + pawn.index
            visible: pawn.isLit || ["chosen", "threatened"].includes(pawn.mark)
            width: body.size * 0.72
            height: width * 0.76
            thickness: body.size * 0.065
            color: pawn.mark === "threatened" ? Theme.danger : Theme.turn
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height * 0.82 - height / 2
        }
        Picture {
            id: figure
            name: pawn.shown
            width: parent.width
            height: parent.height
            y: pawn.isLit ? -7 * Math.max(0, lively.wave) : 0
            Sway {
                id: lively
                running: pawn.isLit
                duration: 900
            }
        }
        Picture {  // a pale copy over whoever would be captured
            visible: pawn.mark === "threatened"
            name: visible ? "pawn-pale" : ""
            anchors.fill: figure
            opacity: 0.5
        }
    }

    SequentialAnimation {
        id: hopping
        NumberAnimation {
            target: leap
            property: "y"
            to: -14
            duration: pawn.duration * 0.45
            easing.type: Easing.OutQuad
        }
        NumberAnimation {
            target: leap
            property: "y"
            to: 0
            duration: pawn.duration * 0.5
            easing.type: Easing.InQuad
        }
    }
    SequentialAnimation {
        id: shaking
        loops: 3
        NumberAnimation { target: leap; property: "x"; to: 9; duration: 25 }
        NumberAnimation { target: leap; property: "x"; to: -9; duration: 50 }
        NumberAnimation { target: leap; property: "x"; to: 0; duration: 25 }
    }
}
