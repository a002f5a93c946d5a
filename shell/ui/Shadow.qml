import QtQuick
import shell

// The soft shadow of the item that it lies in.
BorderImage {
    property int drop: Theme.shadowDrop

    readonly property int spread: 36

    z: -1
    anchors.fill: parent
    anchors.margins: -spread
    anchors.topMargin: drop - spread
    anchors.bottomMargin: -drop - spread
    source: Pictures.named("shadow")
    border.left: 70
    border.right: 70
    border.top: 70
    border.bottom: 70
    opacity: Theme.shadowStrength
}
