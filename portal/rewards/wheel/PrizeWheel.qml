import QtQuick
import engine
import shell
import portal

// The wheel itself: its slices turn in a ring of lamps, under a pointer that snaps from peg to peg.
Item {
    id: prizeWheel

    required property WheelController wheel

    readonly property int lamps: 24
    readonly property int ring: 54

    width: 900
    height: width

    Plate {
        anchors.fill: parent
        surface: Surfaces.goldFrame
        radius: width / 2
    }
    Flat {
        anchors.fill: parent
        anchors.margins: prizeWheel.ring - 8
        color: Theme.goldEdge
    }
    WheelFace {
        anchors.fill: parent
        anchors.margins: prizeWheel.ring
        prizes: prizeWheel.wheel.prizes
        best: prizeWheel.wheel.best
        turn: prizeWheel.wheel.turn
        lit: prizeWheel.wheel.won
        surfaces: [Surfaces.coral, Surfaces.violet, Surfaces.teal, Surfaces.blue]
        gold: Surfaces.primary
        rim: Theme.goldRim
        font: Theme.strongFont
    }
    Repeater {
        model: prizeWheel.lamps
        Picture {
            required property int index
            readonly property real angle: 2 * Math.PI * (index + 0.5) / prizeWheel.lamps
            name: index % 2 === blinking.side ? "lamp-on" : "lamp-off"
            size: 64
            x: prizeWheel.width / 2 + Math.sin(angle) * (prizeWheel.width - prizeWheel.ring) / 2 - size / 2
            y: prizeWheel.height / 2 - Math.cos(angle) * (prizeWheel.height - prizeWheel.ring) / 2 - size / 2
        }
    }
    Sway {
        id: blinking
        readonly property int side: phase < 0.5 ? 0 : 1
        duration: prizeWheel.wheel.won < 0 ? 1000 : 320
    }
    Picture {
        name: "wheelhub"
        size: 190
        anchors.centerIn: parent
    }
    Picture {
        id: pointer
        name: "wheelpointer"
        width: 110
        height: 143
        y: -46
        anchors.horizontalCenter: parent.horizontalCenter
        transformOrigin: Item.Top
    }
    SequentialAnimation {
        id: snap
        NumberAnimation {
            target: pointer
            property: "rotation"
            to: 16
            duration: 40
        }
        NumberAnimation {
            target: pointer
            property: "rotation"
            to: 0
            duration: 260
            easing.type: Easing.OutBack
            easing.overshoot: 3
        }
    }
    Connections {
        target: prizeWheel.wheel
        function onPegPassed() { snap.restart(); }
    }
}
