import QtQuick
import engine
import shell
import portal
import slots

// The picking game: a touched chest rises, opens and shows what it holds. At the end the others open too, darker.
MachineScreen {
    id: game

    property var chests: []      // see Picks::Chest
    property int touched: 0      // the one that is about to open
    property int level: 1
    property int levels: 1
    property int picksLeft: 0    // to be opened
    property real won: 0
    property bool isLost: false  // the line is down

    readonly property var look: machine.look
    readonly property var world: look.images.find(image => image.type === "MachineWorld")?.pictures ?? []

    MachinePicture {
        machine: game.machine
        name: game.world[1] ?? ""
        x: -400  // a window may be wider or higher
        y: -200
        width: 2720
        height: 1480
        fillMode: Image.PreserveAspectCrop
        sourceSize: Qt.size(0, 0)
    }
    MouseArea {  // a touch beside the chests shortens a pause
        anchors.fill: parent
        onPressed: shelf.select(-1)
    }
    CandyText {
        text: Texts.get("SLOTS_TREASURE")
        size: 104
        x: 610  // beside the portal's handle
        y: -6
        width: 700
        height: 164
        light: "#FFFFFF"
        dark: "#A8ECFF"
        edge: "#07366E"
    }
    Label {
        text: Texts.get(game.isLost ? "SLOTS_PICK_LOST" : "SLOTS_PICK")
        size: 40
        raised: true
        color: Theme.cream
        x: 360
        y: 140
        width: 1200
        horizontalAlignment: Text.AlignHCenter
    }
    Repeater {
        model: Math.ceil(game.chests.length / 5)
        Picture {
            required property int index
            name: "slot-ledge"
            width: 1480
            height: 120
            x: 225
            y: 428 + 316 * index
        }
    }
    Control {
        id: over
        objectName: "Over" + game.machine.tag
    }
    Control {
        id: shelf
        objectName: "Choice" + game.machine.tag
        anchors.fill: parent

        Repeater {
            model: game.chests.length
            Touchable {
                id: chest
                required property int index
                readonly property bool isTouched: game.touched === index + 1
                readonly property real value: game.chests[index]?.Value ?? -1
                readonly property bool isMissed: game.chests[index]?.IsMissed ?? false

                objectName: "BTN_Chest" + (index + 1)
                enabled: value < 0 && !game.touched
                width: 270
                height: 290
                x: 262 + (index % 5) * 284
                y: 226 + Math.floor(index / 5) * 316
                onClicked: shelf.select(index + 1)

                HoverHandler {
                    onHoveredChanged: {
                        if (hovered && chest.enabled)
                            over.press();
                    }
                }

                Picture {
                    visible: chest.isTouched
                    name: "sunburst"
                    size: 470
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -30
                }
                MachinePicture {
                    machine: game.machine
                    name: chest.value >= 0 ? game.look.bonusGame.opened : game.look.bonusGame.closed
                    width: chest.isTouched ? 276 : 248
                    height: width
                    opacity: chest.isMissed ? 0.55 : 1
                    x: (parent.width - width) / 2
                    y: chest.isTouched ? -38 : 0
                    Behavior on y {
                        NumberAnimation { duration: 150 }
                    }
                }
                Flat {
                    visible: chest.value >= 0
                    width: Math.max(150, amount.implicitWidth + 48)
                    height: 72
                    color: Qt.alpha(Theme.night, 0.92)
                    line: 4
                    borderColor: chest.isMissed ? Theme.line : Theme.gold
                    x: (parent.width - width) / 2
                    y: 206
                    scale: chest.value >= 0 ? 1 : 0.4
                    Behavior on scale {
                        NumberAnimation {
                            duration: 220
                            easing.type: Easing.OutBack
                        }
                    }
                    Label {
                        id: amount
                        text: Texts.amount(chest.value)
                        size: 46
                        color: chest.isMissed ? Theme.mist : Theme.chips
                        anchors.centerIn: parent
                    }
                }
            }
        }
    }
    Rectangle {
        x: -400
        y: 924
        width: 2720
        height: 156 + 200
        gradient: Gradient {
            GradientStop { position: 0; color: game.look.freeBar[0] }
            GradientStop { position: 1; color: game.look.freeBar[1] }
        }
        Rectangle {
            width: parent.width
            height: 5
            color: game.look.freeBar[2]
        }
    }
    MachinePicture {
        machine: game.machine
        name: game.look.images.find(image => image.type === "MachineHost")?.pictures[0] ?? ""
        width: 262
        height: 332
        x: 0
        y: 610
    }
    Row {
        x: 300
        y: 950
        spacing: 24
        Flat {
            width: 430
            height: 108
            radius: 28
            line: 3
            Label {
                text: Texts.get("SLOTS_LEVEL", game.level, game.levels)
                size: 28
                color: Theme.mist
                y: 8
                x: 12
                width: parent.width - 24
                horizontalAlignment: Text.AlignHCenter
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 42
                spacing: 14
                Repeater {
                    model: game.levels
                    Picture {
                        required property int index
                        name: index < game.level ? "lamp-on" : "lamp-off"
                        size: 64
                    }
                }
            }
        }
        BetValue {
            label: Texts.get("SLOTS_WON_SO_FAR")
            text: won.value ? Texts.amount(won.shown) : ""  // who comes back is told with the next chest
            lit: true
            width: 560
            Counter {
                id: won
                value: game.won
            }
        }
        BetValue {
            label: Texts.get("SLOTS_PICKS_LEFT")
            text: game.picksLeft
            width: 330
        }
    }
}
