import QtQuick
import engine
import shell
import portal

// The other face of a prize wheel: a strip that runs down behind a window, between two pointers.
Item {
    id: strip

    required property WheelController wheel

    readonly property int frame: 54
    readonly property int room: 6  // rows that can be seen at once
    readonly property int row: (height - 2 * frame) / 5
    readonly property var materials: [Surfaces.coral, Surfaces.violet, Surfaces.teal, Surfaces.blue]
    readonly property int count: wheel.prizes.length
    readonly property int rows: count * Math.ceil(room / Math.max(1, count))  // few prizes come round more than once
    readonly property real place: -wheel.turn / 360 * count  // what is between the pointers

    width: 620
    height: 900

    Plate {
        anchors.fill: parent
        surface: Surfaces.goldFrame
        radius: 90
    }
    Item {
        anchors.fill: parent
        anchors.margins: strip.frame
        clip: true

        Rectangle {
            anchors.fill: parent
            color: Theme.goldEdge
        }
        Repeater {
            model: strip.rows
            Plate {
                id: prize
                required property int index
                readonly property int slice: index % strip.count
                readonly property bool isBest: slice === strip.wheel.best
                // Around the middle, in rows; those at the end come in again at the top.
                readonly property real away: {
                    const down = (index - strip.place) % strip.rows;
                    return down - strip.rows * Math.round(down / strip.rows);
                }
                visible: Math.abs(away) < strip.room / 2
                // Two alike would meet where the strip begins again.
                surface: isBest ? Surfaces.primary
                                : strip.materials[(slice + (slice === strip.count - 1 && slice % 4 === 0)) % 4]
                radius: 30
                opacity: strip.wheel.won < 0 || strip.wheel.won === slice ? 1 : 0.35
                x: 8
                y: parent.height / 2 + (away - 0.5) * strip.row + 4
                width: parent.width - 2 * x
                height: strip.row - 8
                Label {
                    text: strip.wheel.prizes[prize.slice]
                    size: 84
                    color: prize.surface.text
                    x: 40
                    width: parent.width - 2 * x
                    height: parent.height
                    fontSizeMode: Text.Fit
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
        Rectangle {  // it bends away above and below
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: "#D0081026" }
                GradientStop { position: 0.3; color: "#00081026" }
                GradientStop { position: 0.7; color: "#00081026" }
                GradientStop { position: 1; color: "#D0081026" }
            }
        }
    }
    Repeater {
        model: 18
        Picture {
            required property int index
            readonly property int side: index % 2
            name: Math.floor(index / 2) % 2 === blinking.side ? "lamp-on" : "lamp-off"
            size: 64
            x: (side ? strip.width - strip.frame / 2 : strip.frame / 2) - size / 2
            y: 90 + Math.floor(index / 2) * (strip.height - 180) / 8 - size / 2
        }
    }
    Sway {
        id: blinking
        readonly property int side: phase < 0.5 ? 0 : 1
        duration: strip.wheel.won < 0 ? 1000 : 320
    }
    Repeater {
        model: 2
        Picture {
            required property int index
            name: "wheelpointer"
            width: 110
            height: 143
            transformOrigin: Item.Top
            rotation: (index ? 90 : -90) - snap.angle * (index ? 1 : -1)
            x: (index ? strip.width + 46 : -46) - width / 2
            y: strip.height / 2
        }
    }
    SequentialAnimation {
        id: snap
        property real angle: 0
        NumberAnimation {
            target: snap
            property: "angle"
            to: 16
            duration: 40
        }
        NumberAnimation {
            target: snap
            property: "angle"
            to: 0
            duration: 260
            easing.type: Easing.OutBack
            easing.overshoot: 3
        }
    }
    Connections {
        target: strip.wheel
        function onPegPassed() { snap.restart(); }
    }
}
