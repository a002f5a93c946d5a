import QtQuick
import shell

// Lies in a bet, which lights up and bounces when it has leapt from one end to the other.
Flat {
    id: light

    property int leaps: 0  // another number: one more

    anchors.fill: parent
    line: Theme.rim
    borderColor: Theme.chips
    color: Theme.gold
    opacity: 0
    onLeapsChanged: leap.restart()

    ParallelAnimation {
        id: leap
        NumberAnimation {
            target: light
            property: "opacity"
            from: 0.6
            to: 0
            duration: 900
        }
        NumberAnimation {
            target: light.parent
            property: "scale"
            from: 1.16
            to: 1
            duration: 600
            easing.type: Easing.OutBounce
        }
    }
}
