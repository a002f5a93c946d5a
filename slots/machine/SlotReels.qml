import QtQuick
import shell
import slots

// The reels behind their windows. Each is a column of one picture more than is seen.
Item {
    id: reels

    required property SlotsMachineController controller
    readonly property var look: controller.look
    readonly property real pitch: (look.width ?? 0) + (look.gap ?? 0)

    width: pitch * (look.columns ?? 0) - (look.gap ?? 0)
    height: (look.height ?? 0) * (look.rows ?? 0)

    Repeater {
        model: reels.look.columns ?? 0
        Flat {
            id: reel
            required property int index
            readonly property var shown: reels.controller.reels[index]
            x: index * reels.pitch
            width: reels.look.width
            height: reels.height
            radius: 18
            color: "#F7E9D0"
            clip: true

            Repeater {
                model: reels.look.rows + 1
                Image {
                    required property int index
                    readonly property int cell: (index - 1) * reels.look.columns + reel.index
                    source: reel.shown.cells[index]
                    sourceSize: Qt.size(height, height)
                    height: reels.look.height - 24
                    width: height
                    x: (reel.width - width) / 2
                    y: (index - 1 + reel.shown.sunk) * reels.look.height + 12
                    opacity: !reels.controller.lit.length || reels.controller.lit.includes(cell) ? 1 : 0.3
                }
            }
        }
    }
}
