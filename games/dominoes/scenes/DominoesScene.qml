import QtQuick
import engine
import shell
import tables
import dominoes

// The chain winds over the cloth; my tiles stand on a rack that grows with them.
Scene {
    DominoesController { id: controller }
    MatchFrame {
        controller: controller
        cloth: "blue"
        potX: 1390
        potY: 226
        noticeY: 716

        Repeater {
            model: controller.fits
            Control {
                id: place
                required property var modelData
                required property int index
                objectName: "FIT_" + index
                x: modelData.x - width / 2
                y: modelData.y - height / 2
                z: 1
                width: modelData.width
                height: 2 * width
                rotation: modelData.angle
                Flat {
                    anchors.fill: parent
                    radius: 16
                    color: Qt.alpha(Theme.gold, 0.35)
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
        Plate {
            visible: controller.hasTable
            x: 935 - width / 2
            y: 1000
            width: Math.min(1300, Math.max(7, controller.handSize) * 138 + 60)
            height: 72
            radius: 26
            lip: 16
            line: 4
            surface: Surfaces.wood
        }
        PieceLayer {
            visible: controller.hasTable
            pieces: controller.tiles
            delegate: DominoPiece {}
        }
        IconButton {
            objectName: "BTN_Stock"
            visible: controller.stock.length > 0
            icon: "stack"
            badge: controller.stock.length
            x: 100
            y: 640
        }

        tools: IconButton {
            objectName: "BTN_Sort"
            visible: controller.hasTable
            icon: "sort-ascending"
        }
        overlays: [
            StockPanel { controller: controller },
            ScoreTable { controller: controller },
            MatchEnd { controller: controller }
        ]
    }
}
