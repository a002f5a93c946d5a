import QtQuick
import shell

// Light around a reel on which much depends.
MachinePiece {
    id: beam

    Picture {
        name: "slot-column"
        x: -33
        y: -34
        width: parent.width + 66
        height: parent.height + 69
        fillMode: Image.Stretch
    }
    opacity: 0
    NumberAnimation on opacity {
        to: 1
        duration: 200
    }
}
