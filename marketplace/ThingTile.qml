import QtQuick
import shell

// Something to buy or to wear, on a pale body. What I try on has a gold frame and a cross that takes it off. Held, it says
// its name.
Touchable {
    id: tile

    required property var cell
    property bool violet: false  // in the wardrobe
    property Item bounds         // in which the name of a held tile stays
    signal removed

    readonly property string called: Texts.getOr(cell.name, Texts.get("PDB_ITEM"))  // it may be newer than the app
    readonly property bool tried: cell.isTried
    readonly property bool isOffer: (cell.percent ?? 0) > 0

    objectName: cell.name
    isOnce: true
    implicitWidth: 292
    implicitHeight: 340

    Surface {
        id: gilded
        light: "#FFF9EC"
        dark: "#FFE6AE"
        rim: Theme.gold
        edge: Theme.goldEdge
    }
    LongPressButtonController {}
    Shadow { drop: tile.tried ? 6 : 12 }
    Picture {
        visible: tile.tried
        name: "glow"
        width: parent.width + 190
        height: parent.height + 190
        fillMode: Image.Stretch
        anchors.centerIn: parent
        z: -1
    }
    Plate {
        anchors.fill: parent
        surface: tile.tried ? gilded : tile.violet ? Surfaces.violet : Surfaces.tool
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: tile.tried ? 8 : 4
        sink: tile.sink
    }
    Plate {
        x: 10
        y: 10 + tile.sink
        width: parent.width - 20
        height: 238
        radius: 28
        surface: Surface {
            light: tile.violet ? "#E9DEFF" : "#E3EDFF"
            dark: tile.violet ? "#B79BF2" : "#8FB2F4"
        }
        FigurePicture {
            subject: tile.cell.name
            key: tile.cell.picture
            crop: true
            radius: 28
            anchors.fill: parent
        }
    }
    Flat {  // the colour, if it can have others
        visible: tile.cell.dot
        width: 50
        height: width
        color: tile.cell.dot || "transparent"
        line: 5
        borderColor: "white"
        x: 22
        y: 186 + tile.sink
    }
    PercentOff {
        percent: tile.cell.percent
        x: parent.width - width - 20
        y: 190 + tile.sink
    }
    ShopPrice {
        visible: !tile.cell.isMine
        price: tile.cell.price
        before: tile.cell.before
        color: tile.tried ? Theme.ink : Theme.chips
        quiet: tile.tried ? Theme.ink : Theme.mist
        strike: tile.tried ? Theme.danger : Theme.dangerOnNight
        raised: !tile.tried
        anchors.horizontalCenter: parent.horizontalCenter
        y: 254 + tile.sink
        height: 70
    }
    Label {
        visible: tile.cell.isMine
        text: tile.violet ? tile.called : Texts.get("IN_WARDROBE_TEXT")
        size: 32
        color: tile.tried ? Theme.ink : Theme.cream
        x: 18
        y: 254 + tile.sink
        width: parent.width - 36
        height: 70
        horizontalAlignment: Text.AlignHCenter
    }
    ShopSash {
        name: tile.isOffer ? "sash-red" : "sash-green"
        text: tile.isOffer ? Texts.get("BAZAAR_OFFER") : tile.cell.isNew ? Texts.get("BAZAAR_NEW") : ""
    }
    FocusRing {
        control: tile
        radius: Theme.tileRadius + 8
    }
    IconButton {
        objectName: tile.cell.name + "_Remove"
        visible: tile.cell.hasCross
        icon: "x"
        lineIcon: true
        width: 72
        height: 72
        x: parent.width - 56
        y: -18
        onClicked: tile.removed()
    }
    Loader {  // over the neighbours
        active: tile.isHeld && tile.down
        z: 10
        sourceComponent: ShopBubble {
            readonly property real middle: (tile.width - width) / 2
            readonly property real place: tile.bounds ? tile.mapToItem(tile.bounds, 0, 0).x : 0
            readonly property real most: tile.bounds ? tile.bounds.width - 12 - place - width : middle
            name: tile.called
            x: Math.max(12 - place, Math.min(most, middle))
            y: -58
            tailX: tile.width / 2 - x
        }
    }
}
