import QtQuick
import shell
import tables
import minigames

// Three reels and a lever. The button does the same as the lever.
Item {
    id: slot

    property alias controller: game

    readonly property var figures: ["cherry", "lemon", "clover", "bell", "star", "gem", "seven"].map(name => "fruit-" + name)

    width: 760
    height: 372

    MinigameSlotController { id: game }

    Plate {
        x: 18
        width: 600
        height: 264
        radius: 36
        lip: 8
        line: 4
        surface: Surface {
            light: "#FFE08A"
            dark: "#E8991E"
            rim: "#FFF3C4"
            edge: "#8A4A08"
        }
    }
    Repeater {
        model: 3
        ReelWindow {
            required property int index
            figures: slot.figures
            figure: game.figures[index]
            turning: game.landed <= index
            lit: game.win > 0 && game.lit.includes(index)
            x: 32 + index * 197
            y: 9
        }
    }
    PrizeScroll {
        text: game.win > 0 ? "+" + Texts.amount(game.win) : ""
        hue: game.isJackpot ? "red" : "gold"
        width: 430
        x: 318 - width / 2
        y: 152
    }
    IconButton {
        objectName: "BTN_MiniPays"
        icon: "question"
        width: 92
        height: 80
        x: 640
    }
    Pressable {
        objectName: "BTN_MiniLever"
        enabled: game.mayAct
        width: 100
        height: 190
        x: 630
        y: 82
        Picture {
            name: game.isSpinning && game.landed === 0 ? "lever-down" : "lever-up"
            width: 80
            height: 200
            x: 10
            y: -10
        }
    }
    StakeRow {
        game: game
        what: "Mini"
        locked: !game.mayChangeStake
        valueWidth: 164
        x: 18
        y: 278
    }
    IconButton {
        objectName: "BTN_MiniAuto"
        isOnce: true
        icon: "repeat"
        x: 416
        y: 278
        Flat {
            visible: game.isAutomatic
            width: 42
            height: 42
            x: 66
            y: -10
            color: Theme.success
            line: 4
            borderColor: Theme.cream
            Icon {
                name: "check"
                line: true
                size: 26
                anchors.centerIn: parent
            }
        }
    }
    SecondaryButton {
        objectName: "BTN_MiniSpin"
        text: Texts.get(game.isAutomatic ? "MINIGAME_START" : "MINIGAME_SPIN_NOW")  // then it goes on by itself
        enabled: game.mayAct
        width: 216
        height: 100
        x: 526
        y: 274
    }
    PaySheet {
        game: game
        pictures: slot.figures
    }
}
