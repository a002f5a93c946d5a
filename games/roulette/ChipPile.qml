import QtQuick
import shell

// Chips on one place of the board. New ones drop onto it; when smaller ones turn into bigger ones it goes from the top
// down and grows anew.
Item {
    id: pile

    property string chips      // "1000,100,25", the lowest first
    property real sum: 0
    property var others: []    // the colours of those who have chips here, too
    property int size: 62
    property bool drops: true  // otherwise they just lie there

    property var lying: []
    property int steady: 0     // so many lay there before
    property var next: []      // lie there as soon as the pile has gone
    property int gone: 0

    function colorOf(chip) {
        return { 5: "red", 25: "green", 50: "violet", 100: "blue", 500: "green", 1000: "gold", 5000: "red", 25000: "violet", 100000: "blue" }[chip];
    }
    function brief(amount) {
        if (amount >= 1000000)
            return Number((amount / 1000000).toFixed(2)) + "M";
        return amount >= 10000 || (amount >= 1000 && amount % 1000 === 0) ? Number((amount / 1000).toFixed(1)) + "K" : amount;
    }
    function lay() {
        going.complete();
        next = chips ? chips.split(",") : [];
        const grows = lying.every((chip, i) => next[i] === chip) || next.every((chip, i) => lying[i] === chip);
        if (grows || !visible) {
            steady = Math.min(lying.length, next.length);
            lying = next;
        } else {
            going.start();
        }
    }

    onChipsChanged: lay()
    Component.onCompleted: lay()

    SequentialAnimation {
        id: going
        NumberAnimation {
            target: pile
            property: "gone"
            from: 0
            to: pile.lying.length
            duration: Math.min(240, 60 * pile.lying.length)
        }
        ScriptAction {
            script: {
                pile.steady = pile.gone = 0;
                pile.lying = [];
                pile.lying = pile.next;
            }
        }
    }
    Repeater {
        model: pile.others.length
        Picture {
            required property int index
            name: "blank-" + (pile.others[index] ?? "blue")
            size: 44
            x: 8 - 15 * index
            y: 8
        }
    }
    Repeater {
        model: pile.lying.length
        Picture {
            id: chip
            required property int index
            property real drop: 0
            name: "blank-" + pile.colorOf(pile.lying[index] ?? 5)
            size: pile.size
            x: -width / 2
            y: -height / 2 - Math.min(index, 8) * 6 - drop
            scale: index < pile.lying.length - pile.gone ? 1 : 0
            Behavior on scale {
                NumberAnimation { duration: 80 }
            }
            Component.onCompleted: {
                if (index < pile.steady || !pile.visible || !pile.drops)
                    return;
                opacity = 0;
                falling.start();
            }
            SequentialAnimation {
                id: falling
                PauseAnimation { duration: Math.max(0, Math.min(300, 1200 / pile.lying.length) * (chip.index - pile.steady)) }
                PropertyAction {
                    target: chip
                    property: "opacity"
                    value: 1
                }
                NumberAnimation {
                    target: chip
                    property: "drop"
                    from: 70
                    to: 0
                    duration: 420
                    easing.type: Easing.OutBounce
                }
            }
        }
    }
    Label {
        visible: pile.sum > 0
        text: pile.brief(pile.sum)
        size: text.length > 3 ? 21 : 25
        raised: true
        color: Theme.cream
        width: 54
        x: -width / 2
        y: -height / 2 - Math.min(Math.max(0, pile.lying.length - 1), 8) * 6 - 2
        horizontalAlignment: Text.AlignHCenter
    }
}
