import QtQuick
import shell

// A round shape of one colour. Unlike a Rectangle it stays smooth in a window of any size.
Plate {
    id: flat

    property color color: Theme.hollow
    property color borderColor: Theme.line

    radius: height / 2
    surface: Surface {
        light: flat.color
        dark: flat.color
        rim: flat.borderColor
    }
}
