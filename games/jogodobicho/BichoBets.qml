import QtQuick
import engine
import shell
import tables
import jogodobicho

// What is bet on and how much, and the bets that stand. While numbers are drawn only those.
Item {
    id: panel

    required property BichoController controller
    readonly property bool canBet: !controller.isAtDrum && !controller.isWatching

    width: 512
    height: 868

    Plate {
        anchors.fill: parent
        radius: 38
        lip: 8
        line: 4
        surface: Surfaces.night
    }
    SecondaryButton {
        objectName: "BTN_Mode"
        visible: panel.canBet
        text: Texts.get(panel.controller.modes[panel.controller.mode])
        icon: "caret-down"
        size: 36
        x: 18
        y: 18
        width: 364
        height: 92
    }
    Title {
        visible: !panel.canBet
        text: Texts.get("BICHO_MY_BETS")
        size: 44
        x: 18
        y: 34
        width: 364
    }
    IconButton {
        objectName: "BTN_Paytable"
        icon: "question"
        x: 398
        y: 16
    }
    Label {
        visible: panel.canBet
        text: Texts.get("BICHO_WINS_UP_TO", Texts.amount(panel.controller.best / 100))
        size: 28
        strong: false
        color: Theme.mist
        x: 18
        y: 120
        width: 476
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        visible: panel.canBet && panel.controller.bets.length === 0
        text: Texts.get("BICHO_NO_BETS")
        strong: false
        color: Theme.mist
        wrapMode: Text.Wrap
        x: 50
        y: 300
        width: 412
        horizontalAlignment: Text.AlignHCenter
    }
    ListView {
        id: list
        x: 18
        y: panel.canBet ? 168 : 130
        width: 476
        height: (panel.canBet ? 656 : 836) - y
        clip: true
        spacing: 10
        boundsBehavior: Flickable.StopAtBounds
        model: panel.controller.bets.length
        delegate: BetRow {
            required property int index
            width: 476
            bet: panel.controller.bets[index] ?? ({})
        }
        readonly property bool hasWon: (panel.controller.bets[0]?.prize ?? 0) > 0
        function scroll() {  // to the newest, or to what has won
            going.stop();
            going.to = hasWon ? 0 : Math.max(0, count * 94 - 10 - height);
            going.start();
        }
        onCountChanged: scroll()
        onHasWonChanged: scroll()
        NumberAnimation {
            id: going
            target: list
            property: "contentY"
            duration: 200
            easing.type: Easing.OutQuad
        }
    }
    Label {
        visible: panel.canBet
        text: Texts.get("BICHO_REPEAT")
        color: Theme.cream
        x: 30
        y: 678
        width: 310
    }
    Toggle {
        objectName: "TGL_Auto"
        visible: panel.canBet
        on: panel.controller.isAuto
        x: 362
        y: 664
    }
    StakeStepper {
        visible: panel.canBet
        text: Texts.amount(panel.controller.stake)
        leaps: panel.controller.stakeLeaps
        hasLess: panel.controller.hasOtherStake
        hasMore: panel.controller.hasOtherStake
        valueWidth: 256
        x: 18
        y: 752
    }
}
