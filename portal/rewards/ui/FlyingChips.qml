import QtQuick
import shell

// Chips that rise from a prize one after another and fly to where the player's balance stands in the top bar.
Item {
    id: flight

    property bool flying: false
    property point from
    property point to: Qt.point(430, 62)
    property int count: 22
    property int duration: 4000  // from the first chip's start to the last one's arrival

    readonly property int each: 900

    anchors.fill: parent

    Repeater {
        model: flight.count
        Picture {
            id: chip
            required property int index
            readonly property real scatter: (index * 0.618) % 1 - 0.5
            property bool isOut: false

            name: "chip-gold"
            size: 84
            visible: flight.flying && isOut
            SequentialAnimation {
                running: flight.flying
                PauseAnimation { duration: chip.index * (flight.duration - flight.each) / (flight.count - 1) }
                PropertyAction { target: chip; property: "isOut"; value: true }
                ParallelAnimation {
                    NumberAnimation {
                        target: chip
                        property: "x"
                        from: flight.from.x - chip.size / 2 + 220 * chip.scatter
                        to: flight.to.x - chip.size / 2
                        duration: flight.each
                        easing.type: Easing.InQuad
                    }
                    NumberAnimation {  // tossed up first
                        target: chip
                        property: "y"
                        from: flight.from.y - chip.size / 2 + 60 * chip.scatter
                        to: flight.to.y - chip.size / 2
                        duration: flight.each
                        easing.type: Easing.InOutSine
                    }
                    NumberAnimation {
                        target: chip
                        property: "rotation"
                        from: 0
                        to: 360 * Math.sign(chip.scatter)
                        duration: flight.each
                    }
                    SequentialAnimation {
                        NumberAnimation {
                            target: chip
                            property: "scale"
                            from: 0.5
                            to: 1.2
                            duration: flight.each * 0.4
                            easing.type: Easing.OutQuad
                        }
                        NumberAnimation {
                            target: chip
                            property: "scale"
                            to: 0.6
                            duration: flight.each * 0.6
                            easing.type: Easing.InQuad
                        }
                    }
                }
                PropertyAction { target: chip; property: "isOut"; value: false }
            }
        }
    }
}
