import QtQuick
import shell

// Dust where a symbol has landed.
MachinePiece {
    Picture {
        name: "slot-dust"
        width: 290
        height: 100
        x: -28
        y: parent.height - 74
    }
    NumberAnimation on opacity {
        from: 1
        to: 0
        duration: 300
    }
}
