import QtQuick
import shell

// Where balls lie.
Flat {
    radius: 50
    color: Qt.alpha("#12062E", 0.74)
    line: 4
    borderColor: Qt.alpha("#E4D4FF", 0.55)
}
