import QtQuick
import engine
import shell
import roulette

// The chips there are; the one in the hand glows, and what I cannot pay is dim.
Control {
    id: tray

    required property RouletteTableController controller

    objectName: "CHIPS"
    width: 868
    height: 132

    Flat {
        anchors.fill: parent
        color: Qt.alpha(Theme.dark, 0.3)
        line: 0
    }
    Repeater {
        model: tray.controller.chips
        Control {
            id: chip
            required property real modelData
            required property int index
            readonly property bool isChosen: tray.controller.chip === modelData
            objectName: "CHIP_" + modelData
            x: 14 + index * 93
            width: 96
            height: 132
            Picture {
                visible: chip.isChosen
                name: "glow"
                size: 220
                anchors.centerIn: disc
            }
            ChipPile {
                id: disc
                drops: false
                chips: String(chip.modelData)
                sum: chip.modelData
                size: chip.isChosen ? 112 : 88
                x: 48
                y: chip.isChosen ? 48 : 66
                opacity: chip.modelData > tray.controller.purse ? 0.4 : 1
            }
            MouseArea {
                anchors.fill: parent
                cursorShape: Qt.PointingHandCursor
                onClicked: tray.select(chip.index)
            }
        }
    }
}
