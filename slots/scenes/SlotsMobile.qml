import QtQuick
import engine
import shell
import portal
import tables
import slots

Scene {
    id: scene
    // Below the portal's bar, which shows the chips, unless the paytable needs the player's whole attention.
    z: machine.controller.hasPaytable ? Levels.curtain : Levels.place

    SlotsMachineController {
        id: game
        machine: machine.controller
    }
    GameFrame {
        id: frame
        controller: game
        icon: "slots"
        title: Texts.get("GAME_48")
        hasSoundButton: !minis.isOpen  // the small machines have their own
        cover: MachineLoading {
            thumbnail: game.thumbnail
            tip: game.tip
            value: game.loaded
        }

        SlotMachine {
            id: machine
            aside: minis.part
            leftHanded: game.isLeftHanded
            side: Math.max(0, (frame.width - width) / 2)
            below: Math.max(0, (frame.height - height) / 2)
        }
        MissionStrip {
            missions: machine.controller.missions
            atRight: game.isLeftHanded && !minis.isOpen
            x: atRight ? 1670 + machine.side : -machine.side
            y: 478
        }
        MiniMachines {
            id: minis
            large: machine.controller.gameId
            isLocked: machine.controller.isGuided
            side: machine.side
            above: machine.below
        }
        NewMachineCard {
            id: card
            outside: 1920 + machine.side
            hasRoom: !minis.isOpen
            y: 412  // below the buttons
        }
        IconButton {  // to the other machines, left of the settings
            objectName: "BTN_Machines"
            icon: "squares-four"
            enabled: !machine.controller.isPlaying && !machine.controller.isGuided
            x: 1920 + machine.side - Fit.right - 46 - 2 * width
            y: 24 - machine.below
        }
        Item {  // a newcomer sees what to touch
            visible: game.guidedTo > 0
            anchors.fill: parent
            DynamicMaskComponent {
                target: game.guidedTo === 1 ? machine.spinButton : null
                blocks: false
            }
            PointSelectorComponent {
                x: machine.spinButton.x + machine.spinButton.width / 2
                y: machine.spinButton.y + 40
            }
        }
    }
    TravellingChips {}
    SlotsLobby {}  // when there is something to choose
}
