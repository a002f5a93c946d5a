import QtQuick
import shell

// The kinds of a category, or the orders, over the button that opens it.
Item {
    id: list

    property var names: []
    property int chosen: 0
    property real most: 700  // so high at most; then it scrolls
    signal selected(int index)

    readonly property int rowHeight: 88

    width: 460
    height: Math.min(most, names.length * rowHeight + 36)
    transformOrigin: Item.Bottom

    NumberAnimation on scale {
        from: 0.8
        to: 1
        duration: Theme.panelIn
        easing.type: Easing.OutBack
    }
    MouseArea { anchors.fill: parent }
    Shadow { drop: 14; opacity: 0.9 }
    Plate {
        anchors.fill: parent
        radius: Theme.tileRadius
        lip: Theme.panelLip
        line: 4
        surface: Surfaces.night
    }
    ScrollList {
        x: 14
        y: 14
        width: parent.width - 28
        height: parent.height - 36
        cellSize: list.rowHeight
        spacing: 0
        rows: ScrollRows { items: list.names }
        Component.onCompleted: contentY = Math.max(0, Math.min(contentHeight - height,
            (list.chosen + 0.5) * list.rowHeight - height / 2))
        delegate: Touchable {
            id: choice

            required property int row
            required property var cell
            readonly property bool isChosen: row === list.chosen

            objectName: "BTN_Choice_" + row
            onClicked: list.selected(row)

            Flat {
                visible: choice.isChosen || choice.down
                anchors.fill: parent
                anchors.margins: 4
                radius: 26
                line: 0
                color: choice.isChosen ? Theme.gold : Theme.raised
            }
            Label {
                text: choice.cell
                size: 38
                color: choice.isChosen ? Theme.ink : Theme.cream
                x: 30
                width: parent.width - 100
                anchors.verticalCenter: parent.verticalCenter
            }
            Icon {
                visible: choice.isChosen
                name: "check"
                line: true
                size: 42
                color: Theme.ink
                x: parent.width - 66
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
