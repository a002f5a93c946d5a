import QtQuick

// Stands beside the reels and hops when something is won.
MachinePiece {
    id: host

    property var pictures: []

    width: 250
    height: 317
    visible: host.machine.missions.length === 0 && !host.machine.isHostAway  // missions take its place

    MachinePicture {
        id: figure
        machine: host.machine
        name: host.pictures[0] ?? ""
        width: parent.width
        height: parent.height
    }
    SequentialAnimation {
        running: host.machine.hasWon
        loops: 3
        NumberAnimation {
            target: figure
            property: "y"
            to: -40
            duration: 200
            easing.type: Easing.OutQuad
        }
        NumberAnimation {
            target: figure
            property: "y"
            to: 0
            duration: 200
            easing.type: Easing.InQuad
        }
        onStopped: figure.y = 0
    }
}
