import QtQuick
import shell

// A category, shown by an example. Those that are to come are locked.
Touchable {
    id: tile

    required property var cell
    readonly property bool isOpen: cell.isOpen ?? false
    readonly property string hue: ["coral", "violet", "teal", "amber", "blue", "green"][cell.index % 6]

    objectName: cell.name
    enabled: isOpen
    implicitWidth: 292
    implicitHeight: 340

    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        surface: tile.isOpen ? Surfaces.hue(tile.hue) : Surfaces.off
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: 4
        sink: tile.sink
    }
    Item {
        visible: tile.isOpen
        anchors.fill: parent
        anchors.margins: 5
        anchors.bottomMargin: 15
        clip: true
        Picture {
            name: "rays"
            size: 340
            opacity: 0.4
            anchors.horizontalCenter: parent.horizontalCenter
            y: -30
        }
        FigurePicture {
            subject: tile.cell.name
            key: tile.cell.picture
            crop: true
            width: parent.width
            height: 250
            y: 6 + tile.sink
        }
    }
    Picture {
        visible: !tile.isOpen
        name: "lock"
        size: 120
        opacity: 0.7
        anchors.horizontalCenter: parent.horizontalCenter
        y: 62
    }
    Label {
        visible: !tile.isOpen
        text: Texts.get("BAZAAR_SOON")
        size: 30
        color: Theme.mist
        x: 16
        width: parent.width - 32
        y: 196
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {  // the name stands on its own ground, whatever the example
        x: 4
        width: parent.width - 8
        height: 74
        y: parent.height - 88 + tile.sink
        radius: 32
        line: 0
        color: Qt.alpha(tile.isOpen ? Surfaces.hue(tile.hue).edge : Theme.night, 0.92)
    }
    Label {
        text: Texts.getOr(tile.cell.name, Texts.get("PDB_ITEM"))
        size: 36
        raised: true
        x: 18
        y: parent.height - 88 + tile.sink
        width: parent.width - 36
        height: 74
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    FocusRing {
        control: tile
        radius: Theme.tileRadius + 8
    }
}
