import QtQuick
import engine
import shell
import tables
import dominoes

// The chain winds over the cloth; my tiles stand on a rack that grows with them.
Scene {
    DominoesController { id: controller }
    MatchFrame {
        id: frame
        controller: controller
        cloth: "blue"
        potX: 1390
        potY: 158
        noticeY: 630

        Repeater {
            model: controller.fits.length
            Control {
                id: place
                required property int index
                readonly property var fit: controller.fits[index] ?? {}
                objectName: "FIT_" + index
                x: (fit.x ?? 0) - width / 2
                y: (fit.y ?? 0) - height / 2
                width: fit.width ?? 0
                height: 2 * width
                rotation: fit.angle ?? 0
                Picture {
                    name: "glow"
                    size: place.width * 4
                    anchors.centerIn: parent
                }
                Flat {
                    anchors.fill: parent
                    radius: place.width * 0.2
                    color: Qt.alpha(Theme.gold, place.fit.isNear ? 0.6 : 0.3)
                    line: 5
                    borderColor: Theme.gold
                }
                MouseArea {
                    anchors.fill: parent
                    anchors.margins: -20
                    cursorShape: Qt.PointingHandCursor
                    onClicked: {
                        place.press();
                        controller.playAt(place.index);
                    }
                }
            }
        }
        Item {
            x: (controller.rack.x ?? 0) - width / 2
            y: 780
            width: controller.rack.width ?? 0
            height: 300
            visible: controller.hasTable
            WheelHandler {
                target: null
                onWheel: event => controller.scroll(event.angleDelta.y < 0 ? 1 : -1)
            }
        }
        PieceLayer {
            visible: controller.hasTable
            pieces: controller.tiles
            delegate: DominoPiece {}
        }
        Plate {  // before the tiles
            visible: controller.hasTable && !controller.isWatching
            x: (controller.rack.x ?? 0) - width / 2
            y: 1000
            width: controller.rack.width ?? 0
            height: 72
            radius: 26
            lip: 16
            line: 4
            surface: Surfaces.wood
            Behavior on width {
                NumberAnimation {
                    duration: 100
                    easing.type: Easing.InOutCubic
                }
            }
        }
        IconButton {
            objectName: "BTN_RackLeft"
            visible: controller.rack.hasMoreLeft ?? false
            icon: "caret-left"
            x: controller.rack.x - controller.rack.width / 2 + 8
            y: 870
        }
        IconButton {
            objectName: "BTN_RackRight"
            visible: controller.rack.hasMoreRight ?? false
            icon: "caret-right"
            x: controller.rack.x + controller.rack.width / 2 - width - 8
            y: 870
        }
        Picture {
            name: "glow"
            visible: controller.mustTake
            size: 330
            opacity: 0.75 + 0.25 * sway.wave
            x: stockButton.x + (stockButton.width - width) / 2
            y: stockButton.y + (stockButton.height - height) / 2
            Sway {
                id: sway
                duration: 1200
            }
        }
        IconButton {
            id: stockButton
            objectName: "BTN_Stock"
            visible: controller.stockLeft > 0
            picture: "domino-back"
            badge: controller.stockLeft
            x: 100
            y: 640
        }

        actions: PrimaryButton {
            objectName: "BTN_Take"
            visible: controller.mustTake
            text: Texts.get("DOMINOES_TAKE")
            width: 304
        }
        tools: IconButton {
            objectName: "BTN_Sort"
            visible: controller.hasTable && !controller.isWatching
            icon: "sort-ascending"
        }
        overlays: StockPanel {
            controller: controller
            side: frame.side
        }
    }
}
