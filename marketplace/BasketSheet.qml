import QtQuick
import shell

// Slides out beside me: what I have changed, what each costs, and the total. The bar's gold button pays.
Item {
    id: sheet

    required property var basket
    signal removed(int index)

    readonly property bool paper: true
    readonly property real saved: basket.before - basket.total

    width: 638

    MouseArea { anchors.fill: parent }
    Shadow { drop: 0; opacity: 0.9 }
    Rectangle {
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: "#FFFDF8" }
            GradientStop { position: 1; color: "#FFF3DC" }
        }
    }
    Title {
        text: Texts.get("BAZAAR_BASKET")
        size: 50
        color: Theme.ink
        horizontalAlignment: Text.AlignLeft
        x: 34
        y: 22
        width: 480
    }
    IconButton {
        objectName: "BTN_CloseAvatar"
        icon: "x"
        lineIcon: true
        width: 76
        height: 76
        x: parent.width - 100
        y: 16
    }
    Flickable {
        id: view
        y: 108
        width: parent.width
        height: parent.height - 302
        contentHeight: rows.height
        boundsBehavior: Flickable.DragOverBounds
        clip: true
        Column {
            id: rows
            x: 24
            spacing: 12
            Repeater {
                model: sheet.basket.rows.length
                BasketRow {
                    change: sheet.basket.rows[index] ?? sheet.basket.rows[0]
                    onRemoved: sheet.removed(index)
                }
            }
        }
    }
    Scrollbar {
        view: view
        visible: view.contentHeight > view.height
        y: view.y
        height: view.height
        anchors.right: parent.right
    }
    Rectangle {
        y: parent.height - 194
        width: parent.width
        height: 194
        color: "#FFE9C2"
        Rectangle { width: parent.width; height: 4; color: Theme.paperEdge }
        Label {
            text: Texts.get("SUBTOTAL_ITEM_FORMAT", sheet.basket.rows.length)
            size: 32
            strong: false
            color: Theme.inkSoft
            x: 34
            y: 20
        }
        Label {
            text: Texts.amount(sheet.basket.before)
            visible: sheet.saved > 0
            size: 32
            color: Theme.inkSoft
            x: 604 - width
            y: 20
        }
        Label {
            visible: sheet.saved > 0
            text: Texts.get("BAZAAR_YOU_SAVE", Texts.amount(sheet.saved))
            size: 32
            color: Theme.successEdge
            x: 34
            y: 62
        }
        Label {
            text: Texts.get("BAZAAR_TOTAL")
            size: 48
            color: Theme.ink
            x: 34
            y: 114
        }
        Row {
            x: 604 - width
            y: 106
            spacing: 10
            Picture { name: "chip-gold"; size: 58; anchors.verticalCenter: parent.verticalCenter }
            Label { text: Texts.amount(sheet.basket.total); size: 56; color: Theme.ink }
        }
    }
}
