import QtQuick
import engine
import shell
import slots

// Nine cells over the reels. The player touches one, and what grows there stands for another symbol in all free spins.
MachineScreen {
    id: chooser

    property int count: 0
    property string found    // the symbol that is found
    property string hidden   // the one that makes way
    property int reel: 0     // where the block begins

    readonly property var look: machine.look
    readonly property real cell: look.slotHeight
    readonly property real pitch: look.slotWidth + look.slotSeparation
    property int touched: 0

    function choose(cell) {
        if (touched)
            return;
        touched = cell;
        pick.press();
        found.start();
    }

    shade: 0.5

    CandyText {
        text: Texts.get("SLOTS_CHOOSE_CELL")
        size: 84
        x: 210
        y: 30
        width: 1500
        height: 130
        visible: !chooser.touched
    }
    Control {
        id: block
        objectName: "Choice" + chooser.machine.tag
        x: 342 + chooser.reel * chooser.pitch
        y: 172
        width: 3 * chooser.pitch - chooser.look.slotSeparation
        height: 3 * chooser.cell

        Repeater {
            model: 9
            Touchable {
                id: cell
                required property int index
                objectName: "BTN_Cell" + (index + 1)
                x: index % 3 * chooser.pitch
                y: Math.floor(index / 3) * chooser.cell
                width: chooser.look.slotWidth
                height: chooser.cell
                enabled: !chooser.touched
                onClicked: chooser.choose(index + 1)

                Plate {
                    anchors.fill: parent
                    anchors.margins: 5
                    radius: 34
                    lip: 8
                    line: 8
                    sink: cell.sink
                    surface: Surface {
                        light: over.hovered ? Qt.lighter(chooser.look.light, 1.1) : Qt.lighter(chooser.look.freeStrip[1], 1.3)
                        dark: over.hovered ? chooser.look.light : chooser.look.freeStrip[1]
                        rim: over.hovered ? "white" : Theme.gold
                        edge: Theme.goldEdge
                    }
                }
                MachinePicture {
                    machine: chooser.machine
                    name: chooser.hidden
                    width: 0.72 * parent.width
                    height: width
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: cell.sink
                }
                HoverHandler { id: over }
            }
        }
    }
    Control {
        id: pick
        objectName: "Found" + chooser.machine.tag
    }
    Item {  // what was found
        id: grown
        visible: chooser.touched > 0
        x: block.x
        y: block.y
        width: block.width
        height: block.height
        transformOrigin: [Item.TopLeft, Item.Top, Item.TopRight, Item.Left, Item.Center, Item.Right, Item.BottomLeft, Item.Bottom, Item.BottomRight][Math.max(0, chooser.touched - 1)]
        scale: 1 / 3

        Plate {
            anchors.fill: parent
            radius: 48
            line: 12
            surface: Surface {
                light: Qt.lighter(chooser.look.freeStrip[1], 1.2)
                dark: chooser.look.light
                rim: Theme.gold
            }
        }
        MachinePicture {
            machine: chooser.machine
            name: chooser.found
            anchors.fill: parent
            anchors.margins: 40
        }
    }
    SymbolReplaced {
        visible: chooser.touched > 0 && grown.scale >= 1
        machine: chooser.machine
        found: chooser.found
        hidden: chooser.hidden
        y: 892
    }
    SequentialAnimation {
        running: chooser.isAutomatic
        PauseAnimation { duration: 4000 }
        ScriptAction { script: chooser.choose(5) }
    }
    SequentialAnimation {
        id: found
        NumberAnimation {
            target: grown
            property: "scale"
            to: 1
            duration: 260
            easing.type: Easing.OutBack
        }
        PauseAnimation { duration: 2600 }
        ScriptAction { script: block.select(chooser.touched) }
    }
}
