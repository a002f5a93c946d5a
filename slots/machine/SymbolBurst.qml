import QtQuick
import shell
import portal
import slots

// A symbol fills the screen: rays behind it, confetti around, and it grows until it stands before everything.
SymbolEffect {
    id: effect

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.62
    }
    Picture {
        name: "sunburst"
        size: 1500
        anchors.centerIn: parent
    }
    Repeater {
        model: 5
        MachinePicture {
            id: one
            required property int index
            readonly property real way: 2 * Math.PI * (index / 5 - 0.25)
            machine: effect.machine
            name: effect.pictures[0] ?? ""
            width: 300
            height: 300
            x: 960 - width / 2 + part * 560 * Math.cos(way)
            y: 540 - height / 2 + part * 330 * Math.sin(way)
            property real part: 0
            NumberAnimation on part {
                to: 1
                duration: 700
                easing.type: Easing.OutBack
            }
        }
    }
    MachinePicture {
        machine: effect.machine
        name: effect.pictures[0] ?? ""
        width: 560
        height: 560
        anchors.centerIn: parent
        scale: 0.2
        NumberAnimation on scale {
            to: 1
            duration: 600
            easing.type: Easing.OutBack
        }
    }
    PrizeConfetti {
        thrown: true
        x: parent.width / 2
        y: parent.height / 2
    }
}
