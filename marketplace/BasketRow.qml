import QtQuick
import shell

// One change: a thing to buy, one from the wardrobe, one that comes off, or another skin.
Item {
    id: row

    required property int index
    required property var change
    signal removed

    readonly property bool isBought: change.what === 0
    readonly property string name: Texts.getOr(change.name || "BAZAAR_SKIN", Texts.get("PDB_ITEM"))

    width: 590
    height: 122

    Flat {
        anchors.fill: parent
        radius: 30
        color: "white"
        line: 3
        borderColor: Theme.paperEdge
    }
    Plate {
        x: 10
        y: 10
        width: 116
        height: 102
        radius: 22
        surface: Surface { light: "#E3EDFF"; dark: "#A9C4F8" }
        FigurePicture {
            visible: Boolean(row.change.name)
            subject: row.change.name
            key: row.change.picture
            crop: true
            radius: 22
            anchors.fill: parent
        }
    }
    Flat {
        visible: Boolean(row.change.dot)
        width: row.change.name ? 34 : 76
        height: width
        color: row.change.dot || "transparent"
        line: 4
        borderColor: "white"
        x: row.change.name ? 14 : 30
        y: row.change.name ? 76 : 23
    }
    Label {
        text: row.change.what === 2 ? Texts.get("REMOVE_ITEM_STR", row.name) : row.name
        size: 36
        color: Theme.ink
        x: 146
        y: 14
        width: 356
        height: 48
    }
    ShopPrice {
        visible: row.isBought
        price: row.change.price
        before: row.change.before
        size: 36
        color: Theme.ink
        quiet: Theme.inkSoft
        strike: Theme.danger
        x: 146
        y: 62
        height: 48
        PercentOff {
            percent: row.change.percent
            size: 28
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Label {
        visible: !row.isBought
        text: Texts.get(row.change.what === 1 ? "IN_WARDROBE_TEXT" : "FREE")
        size: 32
        strong: false
        color: Theme.inkSoft
        x: 146
        y: 62
        width: 356
        height: 48
    }
    Touchable {  // the next row comes to its place, and may be meant next
        objectName: "BTN_RemoveItem_" + row.index
        isOnce: true
        width: 68
        height: 68
        x: parent.width - 82
        anchors.verticalCenter: parent.verticalCenter
        onClicked: row.removed()
        Flat { anchors.fill: parent; line: 0; color: "#FDE3E0" }
        Icon { name: "trash-simple"; size: 38; color: Theme.danger; anchors.centerIn: parent }
    }
}
