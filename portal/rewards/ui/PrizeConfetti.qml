import QtQuick
import shell

// A burst of coloured paper that rises from a point and rains down over the screen, once each time `thrown` turns true.
Item {
    id: confetti

    property bool thrown: false
    property point from: Qt.point(width / 2, height * 0.45)
    property int count: 54

    readonly property var colors: ["red", "gold", "blue", "green", "violet"]

    anchors.fill: parent

    Repeater {
        model: confetti.count
        Picture {
            id: paper
            required property int index
            readonly property real side: (index * 0.618) % 1 * 2 - 1
            readonly property real lift: (index * 0.755) % 1
            readonly property int rise: 420 + 260 * lift
            readonly property int fall: 1500 + 900 * ((index * 0.43) % 1)

            name: "paper-" + confetti.colors[index % confetti.colors.length]
            size: 26 + 18 * lift
            visible: throwing.running
            ParallelAnimation {
                id: throwing
                running: confetti.thrown
                NumberAnimation {
                    target: paper
                    property: "x"
                    from: confetti.from.x
                    to: confetti.from.x + paper.side * 0.52 * confetti.width
                    duration: paper.rise + paper.fall
                    easing.type: Easing.OutCubic
                }
                SequentialAnimation {
                    NumberAnimation {
                        target: paper
                        property: "y"
                        from: confetti.from.y
                        to: confetti.from.y - (160 + 380 * paper.lift)
                        duration: paper.rise
                        easing.type: Easing.OutCubic
                    }
                    NumberAnimation {
                        target: paper
                        property: "y"
                        to: confetti.height + 60
                        duration: paper.fall
                        easing.type: Easing.InSine
                    }
                }
                NumberAnimation {
                    target: paper
                    property: "rotation"
                    from: 360 * paper.lift
                    to: 360 * paper.lift + 900 * paper.side
                    duration: paper.rise + paper.fall
                }
            }
        }
    }
}
