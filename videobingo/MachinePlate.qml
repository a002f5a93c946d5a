import QtQuick
import shell

// The velvet that the machine's things lie on.
Plate {
    id: plate

    property color rim: Theme.gold

    radius: 32
    lip: 8
    line: 4
    surface: Surface {
        light: "#4A2B9A"
        dark: "#2A1466"
        rim: plate.rim
        edge: "#12062E"
    }
}
