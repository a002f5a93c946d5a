import QtQuick
import engine
import shell
import tables
import parcheesi

// The board fills the height; each player sits beside their nest, with their dice while it is their turn.
Scene {
    ParcheesiController { id: controller }
    MatchFrame {
        id: frame

        readonly property int boardX: 476
        readonly property int boardY: 56
        readonly property var corners: [Qt.point(96, 812), Qt.point(96, 196), Qt.point(1574, 196), Qt.point(1574, 812)]
        readonly property bool areTwo: controller.seats.length === 2

        controller: controller
        oval: false
        places: areTwo ? [corners[0], corners[2]] : corners.slice(0, controller.seats.length)
        potX: 1699
        potY: 550
        hasNotice: false  // it stands beside the board, see below

        Picture {
            name: "parcheesi-frame"
            x: 420
            width: 1080
            height: 1080
        }
        ParcheesiBoard {
            x: frame.boardX
            y: frame.boardY
            width: 968
            height: 968
            nearest: controller.nearest
        }
        MouseArea {  // cells beside one another: the nearest counts
            x: frame.boardX
            y: frame.boardY
            width: 968
            height: 968
            enabled: controller.targets.length > 0
            onClicked: mouse => controller.touchBoard(x + mouse.x, y + mouse.y)
        }
        Item {
            x: frame.boardX
            y: frame.boardY
            Flat {
                visible: controller.chosen.width > 0
                x: controller.chosen.x ?? 0
                y: controller.chosen.y ?? 0
                width: controller.chosen.width ?? 0
                height: controller.chosen.height ?? 0
                radius: 8
                color: Qt.alpha(Theme.turn, 0.55)
                line: 4
                borderColor: Theme.turn
            }
            Repeater {
                model: controller.targets
                Item {
                    id: target
                    required property var modelData
                    objectName: "CELL_" + modelData.cell
                    x: modelData.x
                    y: modelData.y
                    width: modelData.width
                    height: modelData.height
                    Picture {
                        name: "glow"
                        size: target.modelData.isUnder ? 230 : 180
                        anchors.centerIn: parent
                    }
                    Plate {
                        anchors.fill: parent
                        anchors.margins: target.modelData.isUnder ? -4 : 1
                        radius: 10
                        line: 5
                        surface: Surface {
                            light: "#FFF3BE"
                            dark: "#FFC53A"
                            rim: "#FFFFFF"
                        }
                    }
                }
            }
        }
        PieceLayer {
            pieces: controller.pawns
            delegate: ParcheesiPawn {}
        }
        Item {
            x: frame.boardX
            y: frame.boardY
            z: 1
            Repeater {  // the rims once more, round whoever stands there
                model: controller.targets
                Flat {
                    required property var modelData
                    x: modelData.x
                    y: modelData.y
                    width: modelData.width
                    height: modelData.height
                    radius: 10
                    color: "transparent"
                    line: 5
                    borderColor: "#FFF3BE"
                }
            }
            Repeater {
                model: controller.targets
                Grid {
                    id: sign
                    required property var modelData
                    x: modelData.signX - width / 2
                    y: modelData.signY - height / 2
                    flow: modelData.height > modelData.width ? Grid.TopToBottom : Grid.LeftToRight
                    rows: flow === Grid.TopToBottom ? 2 : 1
                    columns: flow === Grid.TopToBottom ? 1 : 2
                    Repeater {
                        model: sign.modelData.dice
                        Picture {
                            required property int modelData
                            name: "die-" + modelData
                            size: sign.modelData.width === sign.modelData.height && sign.modelData.dice.length > 1 ? 34 : 40
                        }
                    }
                    Label {
                        visible: sign.modelData.steps > 0
                        text: sign.modelData.steps
                        size: 36
                        color: Theme.ink
                    }
                }
            }
            Repeater {
                model: controller.warnings
                Flat {
                    required property var modelData
                    x: modelData.x - width / 2
                    y: modelData.y - height / 2 + 5 * beat.wave
                    width: 66
                    height: 66
                    color: Theme.danger
                    line: 5
                    borderColor: Theme.cream
                    Label {
                        text: "!"
                        size: 50
                        color: Theme.cream
                        anchors.centerIn: parent
                    }
                }
            }
            Repeater {
                model: controller.pointers
                Icon {
                    required property var modelData
                    readonly property bool isTurned: modelData.y > 900  // no room below
                    name: "hand-pointing"
                    size: 76
                    rotation: isTurned ? 180 : 0
                    x: modelData.x - (isTurned ? 62 : 14)
                    y: modelData.y + (isTurned ? -150 : -4) + 9 * beat.wave
                    style: Text.Outline
                    styleColor: Theme.ink
                }
            }
            Sway {
                id: beat
                duration: 800
                running: controller.pointers.length + controller.warnings.length > 0 || controller.pointsAtDice
            }
        }

        // What to do next: above the stake, where dice lie only while others roll them.
        Flat {
            readonly property var told: controller.notice
            visible: Boolean(told.key)
            x: 216 - width / 2
            y: 534 - height
            width: 392
            height: advice.height + 32
            radius: 32
            color: Qt.alpha(Theme.dark, 0.62)
            line: 0
            Label {
                id: advice
                text: parent.told.key ? Texts.get(parent.told.key, ...parent.told.values) : ""
                size: 32
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
                width: 352
                anchors.centerIn: parent
            }
        }
        // The stake, between the seats on the left
        Flat {
            visible: controller.bet > 0 && !controller.isWaiting
            x: 221 - width / 2
            y: 550
            width: stake.width + 56
            height: 64
            color: Qt.alpha(Theme.dark, 0.5)
            line: 2
            borderColor: Qt.alpha(Theme.mist, 0.45)
            Label {
                id: stake
                text: Texts.get("RULE_BET") + "  " + Texts.amount(controller.bet)
                size: 32
                color: Theme.mist
                anchors.centerIn: parent
            }
        }
        Row {
            readonly property point seat: frame.places[controller.diceSeat] ?? Qt.point(0, 0)
            visible: controller.diceSeat >= 0 && controller.dice.length === 2
            x: seat.x + 125 - width / 2
            y: seat.y > 500 ? 624 : 444
            spacing: 22
            Repeater {
                model: 2
                ParcheesiDie {
                    required property int index
                    readonly property var die: controller.dice[index] ?? {}
                    objectName: "DIE_" + index
                    value: die.value ?? 1
                    used: die.isUsed ?? false
                    canPress: die.canPress ?? false
                    rolls: controller.rolls
                    later: index === 1
                    Icon {
                        visible: controller.pointsAtDice && parent.canPress && !parent.used
                        name: "hand-pointing"
                        size: 70
                        x: 34
                        y: 48 + 8 * beat.wave
                        style: Text.Outline
                        styleColor: Theme.ink
                    }
                }
            }
        }
        ParcheesiBanner {
            banner: controller.banner
            x: 960 - width / 2
            y: 445
            z: 2
        }
    }
}
