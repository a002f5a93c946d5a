import QtQuick
import shell
import tables
import bingo

// Three reels and a lever.
Item {
    id: slot

    property alias controller: game
    readonly property real win: game.win
    onWinChanged: if (win > 0) chips.burst(24)
    readonly property var figures: ["cherries", "lemon", "watermelon", "grapes", "clover", "bell", "lucky-seven"]

    width: 640
    height: 660

    SmallSlotController { id: game }

    Pressable {
        objectName: "BTN_SmallLever"
        enabled: !game.isBusy
        width: 104
        height: 312
        x: 542
        y: 84
        Picture {
            name: "slot-lever"
            width: 104
            height: 312
            transform: Scale {
                origin.y: 290
                yScale: game.landed === 0 ? -0.2 : 1
                Behavior on yScale { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }
            }
        }
    }
    Repeater {
        model: 3
        ReelWindow {
            required property int index
            figures: slot.figures
            figure: game.figures[index]
            turning: game.landed <= index
            lit: game.win > 0
            x: 50 + 152 * index
            y: 150
            width: 142
            height: 218
        }
    }
    Picture {
        name: "slot-cabinet"
        width: 560
        height: 450
        fillMode: Image.Stretch
    }
    Label {
        text: game.win > 0 ? "+ " + Texts.amount(game.win) : game.points > 0 ? Texts.get("BINGO_SMALL_N_POINTS", game.points) : ""
        size: 50
        raised: true
        color: Theme.chips
        x: 120
        width: 320
        y: 48
        horizontalAlignment: Text.AlignHCenter
    }
    ChipBurst {
        id: chips
        x: 280
        y: 76
    }
    Flat {  // spins that cost nothing
        visible: game.freePlays > 0
        y: 462
        width: 392
        height: 84
        color: Qt.alpha(Theme.hollow, 0.7)
        line: Theme.rim
        Picture {
            name: "gift"
            size: 64
            x: 14
            y: 10
        }
        Label {
            text: game.freeFrom ? Texts.get("MINIGAMES_FREESPIN_PRESENT", game.freeFrom) : Texts.get("MINIGAME_FREESPIN")
            size: 28
            color: Theme.cream
            x: 88
            width: parent.width - x - 80
            anchors.verticalCenter: parent.verticalCenter
        }
        Badge {
            text: game.freePlays
            x: parent.width - 66
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Label {
        text: Texts.get("BINGO_SMALL_AUTO")
        size: 32
        x: 400
        y: 484
        width: 102
        horizontalAlignment: Text.AlignRight
    }
    Toggle {
        objectName: "TGL_SmallAuto"
        on: game.isAutomatic
        x: 512
        y: 468
    }
    SmallBet {
        game: game
        title: Texts.get("BINGO_SMALL_SPIN")
    }
}
