import QtQuick
import shell

// Chips worth an amount, in up to four piles around their middle. They stand on y 0.
Item {
    id: piles

    property real chips: 0
    property real unit: 50  // the smallest chip
    property int chipWidth: 56

    readonly property var colors: {
        const made = [];
        let rest = chips;
        for (const [worth, color] of [[100, "gold"], [20, "green"], [2, "blue"], [1, "red"]]) {
            const count = Math.floor(rest / (worth * unit));
            rest -= count * worth * unit;
            if (count > 0)
                made.push({ color: color, count: Math.min(count, 6) });
        }
        return made.length > 0 || chips <= 0 ? made : [{ color: "red", count: 1 }];
    }

    Repeater {
        model: piles.colors
        Item {
            id: pile
            required property int index
            required property var modelData
            x: (index - (piles.colors.length - 1) / 2) * (piles.chipWidth - 2)
            Repeater {
                model: pile.modelData.count
                Picture {
                    required property int index
                    name: "blank-" + pile.modelData.color
                    width: piles.chipWidth
                    height: width * 5 / 7
                    fillMode: Image.Stretch
                    x: -width / 2
                    y: -height - width / 7 * index
                }
            }
        }
    }
}
