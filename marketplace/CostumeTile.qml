import QtQuick
import shell

// A whole costume on my own body.
Touchable {
    id: tile

    required property var cell

    readonly property bool tried: cell.isTried
    readonly property string hue: ["teal", "amber", "violet", "coral"][cell.index % 4]
    readonly property color words: tried ? Theme.ink : Theme.cream

    objectName: cell.name
    isOnce: true
    implicitWidth: 358
    implicitHeight: 700

    Surface {
        id: gilded
        light: "#FFF9EC"
        dark: "#FFE6AE"
        rim: Theme.gold
        edge: Theme.goldEdge
    }
    Shadow { drop: 12 }
    Picture {
        visible: tile.tried
        name: "glow"
        width: parent.width + 220
        height: parent.height + 200
        fillMode: Image.Stretch
        anchors.centerIn: parent
        z: -1
    }
    Plate {
        anchors.fill: parent
        surface: tile.tried ? gilded : Surfaces.hue(tile.hue)
        radius: Theme.panelRadius
        lip: Theme.tileLip
        line: tile.tried ? 8 : 4
        sink: tile.sink
    }
    Plate {
        x: 12
        y: 12 + tile.sink
        width: parent.width - 24
        height: 532
        radius: 34
        surface: Surface {
            light: Qt.lighter(Surfaces.hue(tile.hue).light, 1.18)
            dark: Surfaces.hue(tile.hue).dark
        }
    }
    Item {
        x: 12
        y: 12 + tile.sink
        width: parent.width - 24
        height: 532
        clip: true
        Picture {
            name: "rays"
            size: 520
            opacity: 0.45
            anchors.centerIn: parent
        }
    }
    FigurePicture {
        subject: tile.cell.name
            key: tile.cell.picture
        width: 262
        height: 524
        anchors.horizontalCenter: parent.horizontalCenter
        y: 14 + tile.sink
    }
    PercentOff {
        percent: tile.cell.percent
        size: 38
        x: parent.width - width - 24
        y: 470 + tile.sink
    }
    Label {
        text: Texts.getOr(tile.cell.name, Texts.get("PDB_ITEM"))
        size: 42
        raised: !tile.tried
        color: tile.words
        x: 20
        y: 550 + tile.sink
        width: parent.width - 40
        horizontalAlignment: Text.AlignHCenter
    }
    ShopPrice {
        visible: !tile.cell.isMine
        price: tile.cell.price
        before: tile.cell.before
        size: 48
        color: tile.words
        quiet: tile.words
        strike: Theme.danger
        raised: !tile.tried
        anchors.horizontalCenter: parent.horizontalCenter
        y: 610 + tile.sink
        height: 64
    }
    Label {
        visible: tile.cell.isMine
        text: Texts.get("IN_WARDROBE_TEXT")
        size: 36
        color: tile.words
        x: 20
        width: parent.width - 40
        y: 618 + tile.sink
        horizontalAlignment: Text.AlignHCenter
    }
    ShopSash {
        name: "sash-red"
        text: tile.cell.percent > 0 ? Texts.get("BAZAAR_OFFER") : ""
        width: 230
        height: 66
        x: -18
        y: -16
    }
    FocusRing {
        control: tile
        radius: Theme.panelRadius + 8
    }
}
