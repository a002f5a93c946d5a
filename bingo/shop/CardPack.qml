import QtQuick
import shell
import bingo

// So many cards to buy, for the next match. The best one is gold.
Pressable {
    id: pack

    property int cards
    property real price
    property string picture
    property string ribbon
    property string hue: "blue"
    property bool isBest: false
    property bool isMost: false  // that can be had

    width: 342
    height: 452
    isOnce: true
    opacity: enabled ? 1 : 0.55

    Aiming {}
    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: pack.isBest ? 6 : 4
        sink: pack.sink
        surface: Surfaces.hue(pack.hue)
    }
    Picture {
        name: "rays"
        size: 330
        opacity: 0.42
        anchors.horizontalCenter: parent.horizontalCenter
        y: 4
    }
    Picture {
        name: pack.picture
        width: 288
        height: 216
        anchors.horizontalCenter: parent.horizontalCenter
        y: (pack.ribbon ? 26 : 12) + pack.sink
    }
    Row {
        id: row
        anchors.horizontalCenter: parent.horizontalCenter
        y: 218 + pack.sink
        spacing: 14
        Label {
            id: count
            text: "+" + pack.cards
            size: 92
            raised: true
            color: Theme.cream
        }
        Label {
            text: Texts.get(pack.isMost ? "BINGO_MOST" : "BINGO_CARDS", pack.cards)
            size: 36
            raised: true
            color: Theme.cream
            width: Math.min(Math.ceil(implicitWidth), pack.width - count.width - 60)
            anchors.baseline: count.baseline
        }
    }
    ButtonFace {
        rank: pack.isBest ? "primary" : "secondary"
        picture: !pack.price ? "" : pack.isBest ? "chips" : "chip-gold"  // gold on gold would be lost
        text: pack.price ? Texts.amount(pack.price) : Texts.get("BINGO_SMALL_FREE")
        size: 44
        busy: pack.busy
        sink: pack.sink
        x: 22
        y: 330
        width: parent.width - 44
        height: 98
    }
    Picture {
        visible: pack.ribbon
        name: "sash-red"
        width: parent.width + 30
        height: 74
        x: -15
        y: -30
        fillMode: Image.Stretch
        Label {
            text: pack.ribbon
            size: 32
            raised: true
            color: Theme.cream
            x: 40
            width: parent.width - 80
            height: 62
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Caption {
        text: Texts.get("CAPTIONS_MORECARDS", pack.cards)
        part: row
    }
    FocusRing {
        control: pack
        radius: Theme.tileRadius + 8
    }
}
