import QtQuick
import shell

// A table: wood around lit felt. "green" for cards, "blue" for poker and dominoes, "wine" for the casino.
Item {
    id: table

    property string felt: "green"

    readonly property Surface surface: Surfaces[felt + "Felt"]
    readonly property int round: Math.min(330, height * 0.41)

    Flat {
        anchors.fill: parent
        anchors.topMargin: 26
        anchors.bottomMargin: -10
        radius: table.round
        color: Qt.alpha(Theme.dark, 0.3)
    }
    Plate {
        anchors.fill: parent
        surface: Surfaces.wood
        radius: table.round
        lip: 16
        line: 5
    }
    Flat {
        anchors.fill: parent
        anchors.margins: 34
        anchors.bottomMargin: 50
        radius: table.round - 34
        color: table.surface.edge
    }
    Plate {
        id: cloth
        anchors.fill: parent
        anchors.margins: 38
        anchors.topMargin: 48
        anchors.bottomMargin: 54
        surface: table.surface
        radius: table.round - 40
    }
    Picture {
        name: "glow"
        width: cloth.width * 0.84
        height: cloth.height * 0.87
        fillMode: Image.Stretch
        opacity: 0.2
        anchors.centerIn: cloth
    }
    Flat {
        anchors.fill: parent
        anchors.margins: 74
        anchors.bottomMargin: 90
        radius: table.round - 70
        color: "transparent"
        line: 4
        borderColor: Qt.alpha(Theme.cream, 0.25)
    }
}
