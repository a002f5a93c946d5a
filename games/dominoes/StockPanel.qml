import QtQuick
import engine
import shell
import dominoes

// The tiles that are left, face down: it slides in at the left edge, and a tap takes one if the portal says so.
KeyFence {
    id: panel

    property DominoesController controller
    property real side: 0  // units of a wider window beside the table
    readonly property bool isOpen: controller.isStockOpen

    anchors.fill: parent
    visible: isOpen || board.x > board.closedX
    closed: isOpen
    onBack: beside.press()

    Control {
        id: beside
        objectName: "BTN_CloseStock"
        anchors.fill: parent
        visible: panel.isOpen
        MouseArea {
            anchors.fill: parent
            onClicked: parent.press()
        }
    }
    Item {
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Panel {
            id: board
            readonly property int rows: Math.ceil(panel.controller.stock.length / 5)
            readonly property int closedX: -width - 60 - panel.side
            paper: false
            width: 520
            height: 80 + 160 * rows
            x: panel.isOpen ? 28 : closedX
            y: 250
            Behavior on x {
                NumberAnimation {
                    duration: 200
                    easing.type: Easing.InOutCubic
                }
            }
            MouseArea { anchors.fill: parent }  // beside a tile nothing happens

            Repeater {
                model: panel.controller.stock.length
                Control {
                    id: place
                    required property int index
                    readonly property var tile: panel.controller.stock[index] ?? {}
                    objectName: "TILE_" + tile.position
                    visible: tile.isThere ?? false
                    width: 72
                    height: 144
                    x: (tile.x ?? 0) - width / 2 - 28
                    y: (tile.y ?? 0) - height / 2 - board.y
                    DominoTile {
                        width: 72
                        lit: panel.controller.mustTake
                    }
                    MouseArea {
                        anchors.fill: parent
                        enabled: panel.controller.mayTake
                        cursorShape: Qt.PointingHandCursor
                        onClicked: {
                            place.press();
                            panel.controller.take(place.tile.position);
                        }
                    }
                }
            }
        }
    }
}
