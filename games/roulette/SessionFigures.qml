import QtQuick
import shell
import roulette

// What the player has staked and won since they sat down.
Column {
    id: figures

    required property RouletteTableController controller

    Repeater {
        model: [["ROUL_LAST_BET", figures.controller.lastBet], ["ROUL_LAST_WIN", figures.controller.lastWin],
                ["ROUL_NET_WIN", figures.controller.lastWin - figures.controller.lastBet],
                ["ROUL_SESSION_WIN", figures.controller.sessionWin]]
        Item {
            required property var modelData
            width: figures.width
            height: 34
            Label {
                text: Texts.get(parent.modelData[0])
                size: Theme.least
                strong: false
                color: Qt.alpha(Theme.cream, 0.8)
                width: parent.width * 0.62
            }
            Label {
                text: Texts.amount(parent.modelData[1])
                size: Theme.least
                color: Theme.chips
                width: parent.width * 0.36
                horizontalAlignment: Text.AlignRight
                anchors.right: parent.right
            }
        }
    }
}
