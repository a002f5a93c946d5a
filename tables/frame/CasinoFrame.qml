import QtQuick
import shell
import tables

// The frame for games against the house: a tray of cloth that fills the screen, the others in a column, me below them.
TableFrame {
    id: frame

    property int trayTop: 104
    readonly property alias restedOn: others.restedOn

    oval: false
    soundBelow: false
    nameAt: Qt.point(142, 98)
    places: [SeatPlaces.me]

    Plate {
        x: 318
        y: frame.trayTop + 8
        width: 1700 + frame.side
        height: frame.height
        radius: 62
        line: 6
        surface: Surfaces.wood
    }
    Plate {
        x: 342
        y: frame.trayTop + 32
        width: 1700 + frame.side
        height: frame.height
        radius: 44
        line: 3
        surface: Surface {
            light: frame.cloth === "wine" ? "#B53F63" : "#1F8F6B"
            dark: frame.cloth === "wine" ? "#641B38" : "#0E5342"
            rim: "#F0B03C"
        }
    }
    Neighbours {
        id: others
        x: 20
        y: 138
        height: 8 * rowHeight
        seats: frame.controller.seats.slice(1)
    }
}
