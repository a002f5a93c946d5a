import QtQuick
import shell

// Holds what must not lie under a notch or in a rounded corner: all that is touched or read. Backgrounds go beyond it.
Item {
    anchors.fill: parent
    anchors.leftMargin: Fit.left
    anchors.topMargin: Fit.top
    anchors.rightMargin: Fit.right
    anchors.bottomMargin: Fit.bottom
}
