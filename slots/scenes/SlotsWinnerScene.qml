import QtQuick
import engine
import shell
import portal
import slots

Scene {
    id: scene
    level: Levels.toast

    SlotsWinnerController { id: winner }
    Plate {
        width: Math.max(760, words.width + 240)
        height: 132
        radius: 44
        lip: 8
        line: 5
        surface: Surface {
            light: "#7A4AE0"
            dark: "#42208E"
            rim: Theme.gold
            edge: "#200A52"
        }
        x: (scene.width - width) / 2
        y: winner.isShown ? 150 : 110
        opacity: winner.isShown ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 250 } }
        Behavior on y { NumberAnimation { duration: 250; easing.type: Easing.OutCubic } }

        Picture {
            name: "crown"
            size: 96
            x: 36
            y: 12
        }
        Column {
            id: words
            x: 156
            anchors.verticalCenter: parent.verticalCenter
            anchors.verticalCenterOffset: -4
            Label {
                text: Texts.get("SLOTS_SOMEBODY_WON", winner.name, Texts.get(winner.jackpot))
                size: 36
                color: Theme.cream
            }
            Label {
                text: Texts.amount(winner.chips)
                size: 44
                color: Theme.chips
            }
        }
    }
}
