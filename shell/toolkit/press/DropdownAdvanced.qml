import QtQuick
import engine
import shell

// Shows what is chosen and offers the others in a list. An option is a text, or { text, picture }. `current` is what the
// screen knows; a choice shows at once and tells the code its index. Option 2 of "DRP_Country" is called
// "DRP_Country_2".
ChoiceButton {
    id: dropDown

    property var options: []
    property int current: 0
    property int shown: current
    property string hint  // while nothing is chosen, that is, current is below 0
    readonly property bool open: overlay.item !== null

    readonly property int optionHeight: 88

    function textOf(option) {
        return option?.text ?? option ?? "";
    }
    function choose(index) {
        const isOther = index !== shown;
        shown = index;
        overlay.active = false;
        if (isOther)
            dropDown.select(index);
    }

    text: textOf(options[shown]) || hint
    picture: options[shown]?.picture ?? ""
    trailingIcon: "caret-down"
    onCurrentChanged: shown = current
    onClicked: overlay.active = true
    onVisibleChanged: if (!visible) overlay.active = false

    Loader {
        id: overlay
        active: false
        sourceComponent: KeyFence {
            id: ground

            readonly property point corner: dropDown.mapToItem(parent, 0, 0)
            readonly property real below: parent.height - corner.y - dropDown.height
            readonly property real needed: dropDown.options.length * dropDown.optionHeight + 2 * Theme.inside
                + Theme.panelLip
            readonly property bool isAbove: below < needed + Theme.edge && corner.y > below

            parent: {
                let around = dropDown.parent;
                while (around.parent && !(around instanceof Scene))
                    around = around.parent;
                return around;
            }
            anchors.fill: parent
            z: 1000
            closed: true
            onBack: overlay.active = false

            FontMetrics {
                id: longest
                readonly property real width: dropDown.options.reduce(
                    (width, option) => Math.max(width, advanceWidth(dropDown.textOf(option))
                        + (option?.picture ? 54 + 16 : 0) + 2 * (Theme.gap + Theme.inside) + Theme.gap), 0)
                font.family: Theme.strongFont
                font.pixelSize: Theme.body
            }
            MouseArea {  // a touch beside the list closes it
                anchors.fill: parent
                onPressed: overlay.active = false
                onWheel: wheel => wheel.accepted = true
            }
            Item {
                id: sheet

                readonly property bool paper: true
                readonly property real room: (ground.isAbove ? ground.corner.y : ground.below) - Theme.edge - Theme.inside

                width: Math.min(ground.width - 2 * Theme.gap, Math.max(dropDown.width, longest.width))
                height: Math.min(room, ground.needed)
                x: Math.max(Theme.gap, Math.min(ground.corner.x, ground.width - width - Theme.gap))
                y: ground.isAbove ? ground.corner.y - height - Theme.inside
                    : ground.corner.y + dropDown.height + Theme.inside
                transformOrigin: ground.isAbove ? Item.Bottom : Item.Top

                NumberAnimation on opacity {
                    from: 0
                    to: 1
                    duration: Theme.panelOut
                }
                NumberAnimation on scale {
                    from: 0.92
                    to: 1
                    duration: Theme.panelOut
                    easing.type: Easing.OutCubic
                }
                Shadow { drop: 14 }
                Plate {
                    anchors.fill: parent
                    surface: Surfaces.paper
                    radius: Theme.tileRadius
                    lip: Theme.panelLip
                }
                ScrollList {
                    id: list
                    x: Theme.inside
                    y: Theme.inside
                    width: parent.width - 2 * x
                    height: parent.height - 2 * y - Theme.panelLip
                    cellSize: dropDown.optionHeight
                    spacing: 0
                    rows: ScrollRows { items: dropDown.options }
                    delegate: Touchable {
                        id: option

                        required property int row
                        required property var cell

                        readonly property bool isChosen: row === dropDown.shown

                        objectName: dropDown.objectName + "_" + row
                        onClicked: dropDown.choose(row)

                        Flat {
                            anchors.fill: parent
                            anchors.margins: 4
                            radius: Theme.buttonRadius - 4
                            visible: option.isChosen || option.down
                            color: option.down ? Theme.paperEdge : Theme.gold
                        }
                        Picture {
                            id: sign
                            visible: name
                            name: option.cell?.picture ?? ""
                            size: 54
                            x: Theme.gap
                            anchors.verticalCenter: parent.verticalCenter
                        }
                        Label {
                            text: dropDown.textOf(option.cell)
                            anchors.left: sign.visible ? sign.right : parent.left
                            anchors.leftMargin: sign.visible ? 16 : Theme.gap
                            anchors.right: parent.right
                            anchors.rightMargin: Theme.gap
                            anchors.verticalCenter: parent.verticalCenter
                        }
                    }
                    Component.onCompleted: {
                        const middle = dropDown.shown * dropDown.optionHeight - (height - dropDown.optionHeight) / 2;
                        contentY = Math.max(0, Math.min(contentHeight - height, middle));
                    }
                }
            }
        }
    }
}
