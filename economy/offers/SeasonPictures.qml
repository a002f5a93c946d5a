import QtQuick
import shell

// What stands around the wheel at this time of the year.
Item {
    id: season

    property string skin

    readonly property var names: ({
            normal: ["star", "chips"],
            blackfriday: ["shopping", "money"],
            xmas: ["tree", "gift"],
            newyear: ["fireworks", "party"],
            valentines: ["heart", "heart"],
            anniversary: ["cake", "party"],
            halloween: ["pumpkin", "pumpkin"],
            easter: ["chick", "clover"],
            saint_patrick: ["clover", "coin"]
        })[skin] ?? ["star", "chips"]

    anchors.fill: parent

    Repeater {
        model: [
            { x: 60, y: 40, size: 170, turn: -12 },
            { x: 930, y: 60, size: 130, turn: 14 },
            { x: 40, y: 850, size: 150, turn: 10 },
            { x: 940, y: 830, size: 180, turn: -8 }
        ]
        Picture {
            required property int index
            required property var modelData
            name: season.names[index % 2]
            size: modelData.size
            x: modelData.x
            y: modelData.y + (season.height - 1080) / 2
            rotation: modelData.turn
        }
    }
}
