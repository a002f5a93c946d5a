import QtQuick
import shell

// Chips that go from one place on the table to another as one: a bet to the pot, the pot to its winner.
//   ChipFlight { id: bet }    bet.fly(Qt.point(300, 400), Qt.point(960, 294))
Item {
    id: flight

    property int duration: 500
    property int size: 84
    property string picture: "chips"
    readonly property alias flying: way.running
    signal arrived

    function fly(from: point, to: point) {
        way.stop();
        chips.x = from.x - size / 2;
        chips.y = from.y - size / 2;
        goX.to = to.x - size / 2;
        goY.to = to.y - size / 2;
        way.start();
    }

    Picture {
        id: chips
        name: flight.picture
        size: flight.size
        visible: way.running
    }
    ParallelAnimation {
        id: way
        onFinished: flight.arrived()
        NumberAnimation {
            id: goX
            target: chips
            property: "x"
            duration: flight.duration
            easing.type: Easing.InOutCubic
        }
        NumberAnimation {
            id: goY
            target: chips
            property: "y"
            duration: flight.duration
            easing.type: Easing.InOutCubic
        }
    }
}
