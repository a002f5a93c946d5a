import QtQuick
import shell

// The string of lights at the upper edge or under the top bar.
Picture {
    name: "lights"
    width: parent.width
    height: width * 138 / 1920
}
