import QtQuick
import engine
import shell

// A large place of the lobby. What is put into it floats above the tile and may rise over its edge.
// The whole tile is pressed; its button shows it.
Pressable {
    id: tile

    property string title
    property string note
    property string hue: "blue"
    property string action
    property string rank: "primary"
    default property alias content: art.data

    readonly property Surface surface: Surfaces.hue(hue)

    implicitWidth: 896
    implicitHeight: 668

    Shadow { drop: 16 }
    Plate {
        anchors.fill: parent
        surface: tile.surface
        radius: 52
        lip: 14
        line: 5
    }
    Item {
        anchors.fill: parent
        anchors.margins: 10
        anchors.bottomMargin: 20
        clip: true
        Picture {
            name: "rays"
            size: 640
            opacity: 0.36
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
    Item {
        id: art
        width: parent.width
        height: parent.height
        y: Theme.floatHeight * sway.wave
        Sway {
            id: sway
            duration: Theme.floating
        }
    }
    Column {
        x: Theme.edge
        width: button.x - x - Theme.inside
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 47
        spacing: 7
        Label {
            text: tile.title
            size: Theme.hero
            raised: true
            color: Theme.cream
            width: parent.width
            verticalAlignment: Text.AlignBottom
        }
        Label {
            text: tile.note
            raised: true
            color: Theme.cream
            x: 4
            width: parent.width - x
            wrapMode: Text.WordWrap
            maximumLineCount: 2
        }
    }
    ButtonFace {
        id: button
        text: tile.action
        rank: tile.rank
        size: 44
        sink: tile.sink
        width: 280
        height: 116
        anchors.right: parent.right
        anchors.rightMargin: 44
        anchors.bottom: parent.bottom
        anchors.bottomMargin: 54
    }
    FocusRing {
        control: tile
        radius: 60
    }
}
