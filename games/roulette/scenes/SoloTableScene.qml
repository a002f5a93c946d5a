import QtQuick
import engine
import shell
import tables
import roulette

// The table for one. With the zoom on, the view goes to the board, to the wheel and back to all of it.
Scene {
    SoloTableController { id: controller }
    SoloScreen {
        id: screen
        controller: controller
        onBack: {
            if (controller.asksToLeave)
                controller.asksToLeave = false;
            else
                leave.press();
        }

        Backdrop { calm: 0.3 }
        Lights {}
        Item {
            id: stage
            width: 1920
            height: 1080
            anchors.centerIn: parent
            states: [
                State {
                    name: "board"
                    when: controller.view === 1
                    PropertyChanges {
                        stage.scale: 1.2
                        stage.anchors.verticalCenterOffset: -110
                        stage.anchors.horizontalCenterOffset: -40
                    }
                },
                State {
                    name: "wheel"
                    when: controller.view === 2
                    PropertyChanges {
                        stage.scale: 1.6
                        stage.anchors.verticalCenterOffset: 400
                        stage.anchors.horizontalCenterOffset: 500
                    }
                }
            ]
            transitions: Transition {
                NumberAnimation {
                    properties: "scale,anchors.verticalCenterOffset,anchors.horizontalCenterOffset"
                    duration: 900
                    easing.type: Easing.InOutCubic
                }
            }
            Plate {
                x: 40
                y: 110
                width: 1840
                height: 940
                radius: 62
                line: 6
                surface: Surfaces.wood
            }
            Plate {
                x: 64
                y: 134
                width: 1792
                height: 892
                radius: 44
                line: 3
                surface: Surface {
                    light: "#B53F63"
                    dark: "#641B38"
                    rim: "#F0B03C"
                }
            }
            BallWheel {
                readonly property int number: controller.number
                width: 480
                x: 90
                y: 30
                onNumberChanged: {
                    if (number >= 0)
                        spin(number, 10);
                }
            }
            Flat {  // red in the last five seconds
                x: 600
                y: 156
                width: 190
                height: 96
                color: controller.seconds <= 5 ? "#CF0404" : "#134E5B"
                line: 4
                borderColor: Theme.cream
                Label {
                    text: "00:" + String(controller.seconds).padStart(2, "0")
                    size: 52
                    color: Theme.cream
                    anchors.centerIn: parent
                }
            }
            Title {
                text: controller.banner
                x: 820
                y: 168
                width: 600
                horizontalAlignment: Text.AlignLeft
            }
            Control {  // the eraser and eight chips
                id: tray
                objectName: "CHIPS"
                x: 596
                y: 382
                width: 960
                height: 120
                Flat {
                    anchors.fill: parent
                    color: Qt.alpha(Theme.dark, 0.3)
                    line: 0
                }
                Repeater {
                    model: controller.values
                    Control {
                        id: chip
                        required property real modelData
                        required property int index
                        readonly property bool isChosen: controller.chip === modelData
                        objectName: "CHIP_" + modelData
                        x: 18 + index * 103
                        width: 100
                        height: 120
                        scale: isChosen ? 1.25 : 1
                        ChipPile {
                            visible: chip.modelData > 0
                            drops: false
                            chips: chip.modelData > 0 ? String(chip.modelData) : ""
                            sum: chip.modelData
                            size: 88
                            x: 50
                            y: 60
                        }
                        Icon {
                            visible: chip.modelData === 0
                            name: "eraser"
                            size: 64
                            anchors.centerIn: parent
                        }
                        MouseArea {
                            anchors.fill: parent
                            cursorShape: Qt.PointingHandCursor
                            onClicked: tray.select(chip.index)
                        }
                    }
                }
            }
            Item {  // the racetrack: a number and its neighbours on the wheel
                x: 596
                y: 258
                width: 1400
                height: 164
                scale: 0.68
                transformOrigin: Item.TopLeft
                Picture {
                    name: "roulette-track"
                    width: 1400
                    height: 164
                }
                Repeater {
                    model: ["Tier", "Voisins"]
                    Label {
                        required property string modelData
                        required property int index
                        text: controller.say(modelData)
                        size: 38
                        color: Theme.cream
                        x: 82 + index * 618
                        y: 56
                        width: 618
                        height: 52
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                    }
                }
                MouseArea {
                    objectName: "TRACK"
                    anchors.fill: parent
                    enabled: controller.mayBet
                    hoverEnabled: true
                    cursorShape: Qt.PointingHandCursor
                    onPositionChanged: mouse => controller.pointTrack(mouse.x, mouse.y + 336)
                    onReleased: mouse => controller.dropTrack(mouse.x, mouse.y + 336)
                    onExited: controller.leave()
                }
            }
            BettingBoard {
                controller: controller
                outside: [controller.say("Dozen1"), controller.say("Dozen2"), controller.say("Dozen3"), "1 – 18", controller.say("Even"), "", "",
                          controller.say("Odd"), "19 – 36"]
                x: 96
                y: 520
            }
            Column {
                x: 1530
                y: 640
                width: 300
                spacing: 8
                Repeater {
                    model: [["Chips", controller.chips], ["Staked", controller.staked], ["Won", controller.won], ["Net", controller.net]]
                    Column {
                        required property var modelData
                        Label {
                            text: controller.say(parent.modelData[0])
                            size: 28
                            strong: false
                            color: Qt.alpha(Theme.cream, 0.8)
                        }
                        Label {
                            text: Texts.amount(parent.modelData[1])
                            size: 40
                            color: Theme.chips
                            width: 300
                        }
                    }
                }
            }
            Column {
                x: 1740
                y: 150
                spacing: 14
                BoardTool {
                    objectName: "BTN_Info"
                    icon: "question"
                    on: controller.hasInfo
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
                BoardTool {
                    objectName: "BTN_Clear"
                    icon: "trash"
                    enabled: controller.mayBet && controller.staked > 0
                }
            }
        }
        HomeButton {
            id: leave
            objectName: "BTN_Leave"
        }
        SoloCard {
            visible: controller.hasResult
            title: controller.result
            text: controller.net > 0 ? "+" + Texts.amount(controller.net) : ""
            anchors.verticalCenterOffset: -290  // the board shows the number, too
            anchors.horizontalCenterOffset: 120
        }
        SoloCard {
            visible: controller.hasInfo
            title: controller.say("LimitSpot") + ": " + Texts.amount(200000)
            text: controller.say("LimitAll") + ": " + Texts.amount(5000000)
        }
        SoloCard {
            visible: controller.isIdle && !controller.hasResult
            title: controller.say("Here")
            yes: controller.say("HereYes")
            yesName: "BTN_Here"
        }
        SoloCard {
            visible: controller.asksToLeave
            title: controller.say("LeaveTable")
            yes: controller.say("Yes")
            yesName: "BTN_Exit"
            no: controller.say("No")
            noName: "BTN_Stay"
        }
        Row {  // for developers: Ctrl+Q, and the next number is theirs
            id: next
            visible: false
            spacing: 12
            x: 160
            y: 24
            Field {
                objectName: "FLD_Number"
                kind: "number"
                hint: "0 – 36"
                width: 240
            }
            IconButton {
                objectName: "BTN_Number"
                icon: "check"
            }
        }
        Shortcut {
            sequence: "Ctrl+Q"
            onActivated: next.visible = !next.visible
        }
    }
}
