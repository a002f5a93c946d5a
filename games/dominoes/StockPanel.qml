import QtQuick
import engine
import shell
import dominoes

// The tiles that are left, face down: it slides in at the left edge, and a tap takes one.
Item {
    id: panel

    property DominoesController controller
    readonly property bool isOpen: controller.isStockOpen && controller.stock.length > 0

    anchors.fill: parent

    Control {
        objectName: "BTN_CloseStock"
        anchors.fill: parent
        visible: panel.isOpen
        MouseArea {
            anchors.fill: parent
            onClicked: parent.press()
        }
    }
    Panel {
        id: board
        width: 520
        height: 560
        y: 250
        x: panel.isOpen ? 28 : -width - 60
        Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }

        Grid {
            anchors.centerIn: parent
            columns: 5
            spacing: 16
            Repeater {
                model: 14
                Control {
                    id: place
                    required property int index
                    readonly property int position: index + 1
                    readonly property bool isThere: panel.controller.stock.includes(position)
                    objectName: "TILE_" + position
                    width: 72
                    height: 144
                    DominoTile {
                        visible: place.isThere
                        width: 72
                        lit: panel.controller.mayTake
                    }
                    MouseArea {
                        anchors.fill: parent
                        enabled: place.isThere && panel.controller.mayTake
                        cursorShape: Qt.PointingHandCursor
                        onClicked: {
                            place.press();
                            panel.controller.take(place.position);
                        }
                    }
                }
            }
        }
    }
}
