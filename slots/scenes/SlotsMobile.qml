import QtQuick
import engine
import shell
import portal
import tables
import slots

Scene {
    level: Levels.place  // below the portal's bar, which shows the chips

    SlotsMachineController { id: machine }
    GameFrame {
        controller: machine
        icon: "slots"
        title: Texts.get("GAME_48")

        Plate {
            anchors.fill: reels
            anchors.margins: -34
            radius: 44
            line: 6
            surface: Surfaces.wood
        }
        SlotReels {
            id: reels
            controller: machine
            x: 960 - width / 2
            y: 170
        }
        Pill {
            visible: machine.notice !== ""
            text: machine.notice === "" ? "" : Texts.get("SLOTS_" + machine.notice, Texts.amount(machine.noticed))
            color: Qt.alpha(Theme.dark, 0.85)
            x: 960 - width / 2
            y: 420
        }
        Row {
            x: 960 - width / 2
            y: 868
            spacing: 24
            IconButton {
                objectName: "BTN_Less"
                icon: "minus"
                enabled: !machine.isPlaying && !machine.isInDoubt && machine.freeSpins === 0
            }
            Label {
                text: Texts.get("SLOTS_BET", Texts.amount(machine.stake))
                anchors.verticalCenter: parent.verticalCenter
            }
            IconButton {
                objectName: "BTN_More"
                icon: "plus"
                enabled: !machine.isPlaying && !machine.isInDoubt && machine.freeSpins === 0
            }
            Label {
                text: Texts.get("SLOTS_WON", Texts.amount(machine.won))
                color: Theme.chips
                anchors.verticalCenter: parent.verticalCenter
            }
            PrimaryButton {
                objectName: "BTN_Spin"
                text: Texts.get(machine.isPlaying ? "SLOTS_STOP" : machine.isInDoubt ? "SLOTS_AGAIN" : "SLOTS_SPIN")
                width: 304
            }
        }
    }
}
