import QtQuick
import dominoes

// Tiles in a tutorial, as a chain lies: "2-5" with the 2 to the left, doubles across, "" for a back.
Row {
    id: row

    property var tiles: []
    property int tileWidth: 100
    property int litTile: -1

    Repeater {
        model: row.tiles.length
        Item {
            id: place
            required property int index
            readonly property string face: row.tiles[index]
            readonly property bool isUpright: !face || face.split("-")[0] === face.split("-")[1]
            width: row.tileWidth * (isUpright ? 1 : 2)
            height: row.tileWidth * 2
            DominoTile {
                face: place.face
                lit: place.index === row.litTile
                width: row.tileWidth
                rotation: place.isUpright ? 0 : -90
                anchors.centerIn: parent
            }
        }
    }
}
