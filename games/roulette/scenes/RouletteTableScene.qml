import QtQuick
import engine
import shell
import tables
import roulette

// The wheel above, the board below. When betting ends, the wheel comes close, and the board makes room: small, it still
// shows who has put what where.
Scene {
    RouletteTableController {
        id: controller
        restedOn: frame.restedOn
    }
    AvatarOptionsController { id: options }
    CasinoFrame {
        id: frame

        property real slide: controller.isAtWheel ? 1 : 0

        controller: controller
        cloth: "wine"
        Behavior on slide {
            NumberAnimation {
                duration: 2000
                easing.type: Easing.InOutCubic
            }
        }

        BallWheel {
            id: wheel
            objectName: "WHEEL"
            readonly property int number: controller.number
            width: 768
            transformOrigin: Item.TopLeft
            scale: (2 + frame.slide) / 3
            x: 372 + 64 * frame.slide
            y: 22 + 190 * frame.slide
            onNumberChanged: {
                if (number >= 0)
                    spin(number, controller.wheelSeconds);
            }
        }
        WheelResult {
            controller: controller
            visible: frame.slide > 0
            x: 1240 + 800 * (1 - frame.slide)
            y: 180
        }
        Item {  // leaves to the right
            visible: frame.slide < 1
            x: 1100 * frame.slide
            BettingClock {
                controller: controller
                visible: !controller.looksOn
                x: 932
                y: 156
                width: 116
            }
            Title {
                text: Texts.get(controller.looksOn ? "ROUL_WAIT_ROUND" : controller.isWatching ? "ROUL_BETS_OPEN" : "ROUL_PLACE_BETS")
                x: controller.looksOn ? 932 : 1072
                y: 150
                width: 1390 - x
                horizontalAlignment: Text.AlignLeft
            }
            Label {
                visible: !controller.isWatching
                text: Texts.get("ROUL_MY_BET", Texts.amount(controller.currentBet))
                size: 34
                color: Theme.chips
                x: controller.looksOn ? 932 : 1072
                y: 222
                width: 1396 - x
            }
            SessionFigures {
                controller: controller
                visible: !controller.isWatching
                x: 1410
                y: 144
                width: 350
            }
            Row {
                x: 932
                y: 298
                spacing: 10
                Repeater {
                    model: controller.last
                    NumberDisc {
                        required property int modelData
                        required property int index
                        number: modelData
                        isBright: index === 0
                        width: index ? 66 : 78
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
            ChipTray {
                controller: controller
                visible: !controller.isWatching
                x: 908
                y: 396
            }
            Column {
                visible: !controller.isWatching
                x: 1792
                y: 146
                spacing: 16
                BoardTool {
                    objectName: "BTN_Eye"
                    icon: "eye"
                    on: controller.showsAll
                }
                BoardTool {
                    objectName: "BTN_Limits"
                    icon: "question"
                }
                BoardTool {
                    objectName: "BTN_Track"
                    icon: "chart-donut"
                    on: controller.hasTrack
                }
                BoardTool {
                    objectName: "BTN_Undo"
                    icon: "arrow-counter-clockwise"
                    lineIcon: true
                    enabled: controller.canUndo
                }
                BoardTool {
                    objectName: "BTN_Erase"
                    icon: "eraser"
                    on: controller.chip === 0
                }
                BoardTool {
                    objectName: "BTN_Clear"
                    icon: "trash"
                    enabled: controller.canUndo
                }
                BoardTool {
                    objectName: "BTN_Repeat"
                    icon: "repeat"
                    enabled: controller.canRepeat
                }
                BoardTool {
                    objectName: "BTN_Auto"
                    isOnce: true
                    icon: "infinity"
                    lineIcon: true
                    on: controller.isAuto
                }
            }
        }
        BettingBoard {
            controller: controller
            transformOrigin: Item.TopLeft
            scale: 1 - 0.557 * frame.slide
            x: 366 + 874 * frame.slide
            y: 556 + 276 * frame.slide
        }

        overlays: [
            LimitsCard { controller: controller },
            CloseArea {  // what can be done with somebody whose face was touched
                objectName: "BTN_CloseMenu"
                anchors.fill: parent
                visible: options.isShown
                AvatarMenu {  // beside their row
                    readonly property int row: controller.seats.slice(1).findIndex(seat => seat.id === options.player.id)
                    readonly property real middle: 138 + (Math.max(row, 0) + 0.5) * 86
                    controller: options
                    isShort: true
                    x: 340
                    y: Math.max(24, Math.min(parent.height - height - 24, middle - 156))
                    tailY: middle - y
                }
            },
            TouchTold { controller: controller }
        ]
    }
}
