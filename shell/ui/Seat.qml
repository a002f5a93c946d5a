import QtQuick
import shell

// A player at a table: face, name, chips, and how many cards they hold.
Item {
    id: seat

    property string name
    property string chips
    property alias picture: avatar.picture
    property alias tint: avatar.tint
    property alias turn: avatar.turn
    property int cards: 0

    width: 250
    height: 232

    Avatar {
        id: avatar
        picture: ""
        size: 148
        framed: false
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Plate {
        y: 132
        width: parent.width
        height: 98
        surface: avatar.inTurn ? Surfaces.plaqueInTurn : Surfaces.plaque
        radius: 26
        lip: 5
        line: Theme.rim
    }
    Label {
        text: seat.name
        size: 30
        minimumPixelSize: 26
        color: Theme.cream
        x: 14
        y: 140
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        y: 179
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 8
        Picture {
            name: "chip-gold"
            size: 34
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: seat.chips
            size: 30
            color: Theme.chips
        }
    }
    PlayingCard {
        visible: seat.cards > 0
        x: 176
        y: 60
        width: 54
        rotation: 8
        faceUp: false
        plain: true
    }
    Label {
        visible: seat.cards > 0
        text: seat.cards
        size: 34
        raised: true
        color: Theme.cream
        x: 176
        y: 77
        width: 54
        horizontalAlignment: Text.AlignHCenter
    }
}
