import QtQuick

// The machine's world, and another one while free spins run. It fills the window, however wide that is.
MachinePiece {
    id: world

    property var pictures: []  // by day, and in free spins

    MachinePicture {
        machine: world.machine
        name: world.pictures[0] ?? ""
        anchors.fill: parent
        fillMode: Image.PreserveAspectCrop
        sourceSize: Qt.size(0, 0)
        visible: !night.visible || night.opacity < 1
    }
    MachinePicture {
        id: night
        machine: world.machine
        name: world.pictures[1] ?? ""
        anchors.fill: parent
        fillMode: Image.PreserveAspectCrop
        sourceSize: Qt.size(0, 0)
        visible: opacity > 0
        opacity: world.machine.isFree ? 1 : 0
        Behavior on opacity {
            NumberAnimation { duration: 400 }
        }
    }
}
