import QtQuick
import shell

// What a player has bet in this round: up to four stacks of chips over the amount. It comes from their seat, and goes to
// the pot when the round is over.
Item {
    id: bet

    property var lying: ({ chips: 0, late: false })  // late: the big blind follows the small one
    property bool still: false  // after a snapshot nothing flies
    property real unit: 50      // the smallest chip
    property point home         // their seat, from here
    property point pot

    property real seen: 0       // what lies here, while more is on its way
    property real before: 0
    readonly property var stacks: {
        const made = [];
        let rest = seen;
        for (const [worth, color] of [[100, "gold"], [20, "green"], [2, "blue"], [1, "red"]]) {
            const count = Math.floor(rest / (worth * unit));
            rest -= count * worth * unit;
            if (count > 0)
                made.push({ color: color, count: Math.min(count, 6) });
        }
        return made.length > 0 || seen <= 0 ? made : [{ color: "red", count: 1 }];
    }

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
        Repeater {
            model: bet.stacks
            Item {
                id: stack
                required property int index
                required property var modelData
                x: (index - (bet.stacks.length - 1) / 2) * 54
                Repeater {
                    model: stack.modelData.count
                    Picture {
                        required property int index
                        name: "blank-" + stack.modelData.color
                        width: 56
                        height: 40
                        fillMode: Image.Stretch
                        x: -28
                        y: -42 - 8 * index
                    }
                }
            }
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
