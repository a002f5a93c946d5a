import QtQuick
import shell
import tables

// What a player has bet in this round: chips in piles over their amount. They come from the player's seat, and go to the
// pot when the round is over.
Item {
    id: bet

    property var lying: ({ chips: 0, late: false })  // late: the big blind follows the small one
    property bool still: false  // after a snapshot nothing flies
    property real unit: 50      // the smallest chip
    property point home         // their seat, from here
    property point pot

    property real seen: 0       // what lies here, while more is on its way
    property real before: 0

    onLyingChanged: {
        const chips = lying?.chips ?? 0;
        if (chips === before)
            return;
        if (going.running || chips < before)
            seen = chips > 0 ? 0 : before;
        coming.stop();
        going.stop();
        flying.visible = false;
        heap.x = heap.y = 0;
        const was = before;
        before = chips;
        if (still) {
            seen = chips;
        } else if (chips > 0) {
            turn.duration = lying.late ? 500 : 0;
            coming.start();
        } else if (was > 0) {
            going.start();
        }
    }

    Item {
        id: heap
        visible: bet.seen > 0
        ChipPiles {
            chips: bet.seen
            unit: bet.unit
            y: -2
        }
        Flat {
            x: -width / 2
            y: 4
            width: amount.implicitWidth + 36
            height: 46
            color: Qt.alpha(Theme.dark, 0.6)
            line: 0
            Label {
                id: amount
                text: Math.fround(bet.seen) >= 1e8 ? Texts.shortAmount(bet.seen) : Texts.amount(bet.seen)
                size: 32
                color: Theme.chips
                anchors.centerIn: parent
            }
        }
    }
    Picture {
        id: flying
        visible: false
        name: "chips"
        size: 76
    }
    SequentialAnimation {
        id: coming
        PauseAnimation { id: turn }
        PropertyAction {
            target: flying
            property: "visible"
            value: true
        }
        ParallelAnimation {
            NumberAnimation {
                target: flying
                property: "x"
                from: bet.home.x - 38
                to: -38
                duration: 300
                easing.type: Easing.OutQuart
            }
            NumberAnimation {
                target: flying
                property: "y"
                from: bet.home.y - 38
                to: -64
                duration: 300
                easing.type: Easing.OutQuart
            }
        }
        ScriptAction {
            script: {
                flying.visible = false;
                bet.seen = bet.before;
            }
        }
    }
    SequentialAnimation {
        id: going
        PauseAnimation { duration: 500 }
        ParallelAnimation {
            NumberAnimation {
                target: heap
                property: "x"
                to: bet.pot.x
                duration: 300
                easing.type: Easing.OutQuart
            }
            NumberAnimation {
                target: heap
                property: "y"
                to: bet.pot.y
                duration: 300
                easing.type: Easing.OutQuart
            }
        }
        ScriptAction {
            script: {
                heap.x = heap.y = 0;
                bet.seen = 0;
            }
        }
    }
}
