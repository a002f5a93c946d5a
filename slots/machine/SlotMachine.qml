import QtQuick
import shell
import slots

// A machine in an area of 1920 × 1080: its world, the reels in their frame, line numbers, jackpots, the bet panel, and
// over all that the screens of free spins and games.
Item {
    id: machine

    property alias controller: controller
    readonly property Item spinButton: spin
    property alias isMini: controller.isMini
    property alias tag: controller.tag
    property alias opens: controller.opens
    property bool leftHanded: false  // the spin button at the left; host and bet panel make room
    property real side: 0            // how far the world reaches beyond this area, at either side
    property real below: 0

    property real aside: 0           // 1 beside small machines: what stands here is smaller then, the bet panel stays

    readonly property var look: controller.look
    readonly property real part: 1 - 0.16 * aside

    width: 1920
    height: 1080

    MachineController {
        id: controller
        isLeftHanded: machine.leftHanded
        cells: reelsPlace.item?.cells ?? waiting
        wide: wide
    }
    Item { id: waiting }

    MachineImages {
        around: machine
        depth: 0
    }
    Item {
        id: stand
        width: machine.width
        height: machine.height
        scale: machine.part
        transformOrigin: Item.TopLeft
        x: 34 * machine.aside  // right of the portal's buttons
        y: 924 * (1 - machine.part)

        MachineImages {
            around: machine
            depth: 1
        }
        Loader {
            id: reelsPlace
            active: controller.reels.length > 0
            x: 960 + (machine.look.offsetX ?? 0) - width / 2
            y: 523 - (machine.look.offsetY ?? 0) - height / 2
            scale: machine.look.visibleScale ?? 1
            sourceComponent: SlotReels {
                machine: controller
                numbers: numbersPlace.item ? line => {
                    const middle = numbersPlace.item.place(line);
                    return Qt.point(middle.x + numbersPlace.x - reelsPlace.x, middle.y + numbersPlace.y - reelsPlace.y);
                } : null
            }
        }
        Loader {
            id: numbersPlace
            active: (machine.look.lineButtonsOrder?.length ?? 0) === 2 && !controller.isMini
            x: 256
            y: 176
            sourceComponent: LineNumbers { machine: controller }
        }
        MachineImages {
            around: machine
            depth: 2
        }
        Row {
            x: 342
            y: 104
            spacing: 16
            Repeater {
                model: controller.jackpots.length  // a list would make all anew at each change
                JackpotPlate {
                    required property int index
                    readonly property var of: controller.jackpots[index] ?? {}
                    name: of.name ?? ""
                    hue: of.hue ?? "coral"
                    reward: of.reward ?? 0
                    share: of.share ?? 0
                    least: of.least ?? 0
                    width: (1236 - 16 * (controller.jackpots.length - 1)) / controller.jackpots.length
                }
            }
        }
    }
    Item {
        id: panel
        visible: !controller.isMini
        readonly property var colors: (controller.isFree ? machine.look.freeBar : machine.look.bar) ?? ["black", "black", "black"]
        x: -machine.side
        y: 924 + (controller.isPanelAway ? 350 + machine.below : 0)
        width: machine.width + 2 * machine.side
        height: 156 + machine.below
        Behavior on y {
            NumberAnimation {
                duration: 600
                easing.type: Easing.InOutQuad
            }
        }
        Rectangle {  // stays: pictures around the machine end on it
            y: 924 - panel.y
            width: parent.width
            height: parent.height
            gradient: Gradient {
                GradientStop { position: 0; color: panel.colors[0] }
                GradientStop { position: 1; color: panel.colors[1] }
            }
            Rectangle {
                width: parent.width
                height: 5
                color: panel.colors[2]
            }
        }
        BetBar {
            machine: controller
            x: machine.leftHanded ? 276 : 0
            width: parent.width
        }
    }
    SpinButton {
        id: spin
        machine: controller
        objectName: controller.isMini ? "" : "SpinButton"
        x: machine.leftHanded ? 20 - machine.side : 1644 + machine.side
        y: 806 + panel.y - 924
        enabled: controller.isOpen
        visible: !controller.isMini
    }
    Item {  // a small machine shows only what lies over its frame
        id: above
        width: 1920
        height: 1080
        x: controller.isMini ? 220 : stand.x
        y: controller.isMini ? 66 : stand.y
        scale: controller.isMini ? 1480 / 1920 : stand.scale
        transformOrigin: Item.TopLeft
        Item {
            id: wide
            anchors.fill: parent
        }
        MachineNotice { machine: controller }
    }

    // All pictures stay loaded while the machine is here: none comes late.
    Repeater {
        model: controller.pictures
        MachinePicture {
            required property string modelData
            machine: controller
            name: modelData
            width: 0.95 * Math.min(machine.look.slotWidth ?? 0, machine.look.slotHeight ?? 0)
            height: width
            visible: false
        }
    }
}
