import QtQuick
import shell
import bingo

// A way into bingo in the lobby: its picture fills it, name and note stand on a dark foot.
Pressable {
    id: tile

    property string title
    property string note
    property string picture
    property string sign       // beside the title
    property color frame: Theme.cream
    property color foot: Theme.night
    property bool isLocked: false

    Shadow { drop: 14 }
    Flat {
        y: 10
        width: parent.width
        height: parent.height
        radius: 40
        color: Qt.darker(tile.frame, 1.7)
        line: 0
    }
    Item {
        y: tile.sink
        width: parent.width
        height: parent.height
        RoomPicture {
            anchors.fill: parent
            picture: tile.picture
            frame: tile.frame
            radius: 40
            shade: tile.isLocked ? 0.5 : 0
        }
        Rectangle {
            x: 12
            y: parent.height - height - 12
            width: parent.width - 24
            height: 122
            gradient: Gradient {
                GradientStop { position: 0; color: Qt.alpha(tile.foot, 0) }
                GradientStop { position: 0.55; color: Qt.alpha(tile.foot, 0.86) }
                GradientStop { position: 1; color: tile.foot }
            }
        }
        Flat {
            anchors.fill: parent
            radius: 40
            color: "transparent"
            line: 13
            borderColor: tile.frame
        }
        Picture {
            visible: tile.sign
            name: tile.sign || "crown"
            size: 92
            x: 26
            y: parent.height - 112
        }
        Label {
            text: tile.title
            size: 54
            raised: true
            color: Theme.cream
            x: tile.sign ? 132 : 34
            y: parent.height - 120
            width: parent.width - x - 110
        }
        Label {
            text: tile.note
            size: 30
            raised: true
            color: Theme.chips
            x: tile.sign ? 134 : 36
            y: parent.height - 60
            width: parent.width - x - 110
        }
        Icon {
            visible: !tile.busy
            name: tile.isLocked ? "lock-simple" : "caret-right"
            size: 64
            x: parent.width - 98
            y: parent.height - 100
        }
        Loader {
            active: tile.busy
            x: parent.width - 94
            y: parent.height - 96
            sourceComponent: Spinner {}
        }
    }
    FocusRing {
        control: tile
        radius: 48
    }
}
