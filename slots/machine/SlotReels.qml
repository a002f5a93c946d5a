import QtQuick
import shell
import slots

// The reels, and what is seen over them: cells that stay, the lines that win with their symbols, and how much that is.
Item {
    id: reels

    required property MachineController machine
    property alias cells: cells
    property var numbers: null  // where lines begin and end: point(line), in here

    readonly property var look: machine.look
    readonly property real pitch: look.slotWidth + look.slotSeparation
    readonly property real cell: Math.min(look.slotHeight, look.visibleHeight / machine.rows)

    width: pitch * look.reelCount - look.slotSeparation
    height: look.visibleHeight

    function middle(column: int, row: int): point {
        return Qt.point(column * pitch + look.slotWidth / 2, (row + 0.5 + (machine.reels[column]?.lower ?? 0)) * cell);
    }
    function pointsOf(line: int): var {
        const points = (machine.lines[line - 1] ?? []).map((row, column) => middle(column, row));
        const number = numbers ? numbers(line) : null;
        if (!number)
            return points;
        return number.x < 0 ? [number].concat(points) : points.concat([number]);
    }

    Repeater {
        model: reels.machine.reels
        SlotReel {
            required property ReelView modelData
            required property int index
            machine: reels.machine
            reel: modelData
            cell: reels.cell
            x: index * reels.pitch
            width: reels.look.slotWidth
        }
    }
    Repeater {
        model: reels.machine.held
        HeldSymbol {
            required property var modelData
            machine: reels.machine
            picture: modelData.picture
            worth: modelData.worth
            x: modelData.place.x
            y: modelData.place.y
            width: modelData.place.width
            height: modelData.place.height
        }
    }
    Repeater {
        model: reels.machine.reels
        Loader {
            required property ReelView modelData
            required property int index
            active: modelData.awaited && reels.look.awaitedBy
            x: index * reels.pitch
            y: modelData.lower * reels.cell
            width: reels.look.slotWidth
            height: modelData.rows * reels.cell
            sourceComponent: ReelBeam { machine: reels.machine }
        }
    }
    Rectangle {
        anchors.fill: parent
        color: "black"
        opacity: reels.machine.isDim ? 0.5 : 0
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: 125 }
        }
    }
    Repeater {
        model: reels.machine.shownLines
        WinLine {
            required property int modelData
            readonly property real margin: 60
            line: modelData
            x: -margin
            width: reels.width + 2 * margin
            height: reels.height
            points: reels.pointsOf(modelData).map(point => Qt.point(point.x + margin, point.y))
        }
    }
    Item {
        id: cells
        anchors.fill: parent
    }
    CandyText {
        visible: amount.value > 0
        text: Texts.amount(amount.shown)
        size: 170
        width: reels.width
        height: reels.look.slotHeight
        y: Math.min(reels.machine.amountRow * reels.cell, reels.height - height)
        Counter {
            id: amount
            value: reels.machine.amount
        }
    }
}
