import QtQuick
import shell
import tables

// What is told of a hand around its cards: their total, the chips before them, and at the end how it went.
Item {
    id: hand

    property var of: ({})
    readonly property real cardWidth: of.cardWidth ?? 150
    readonly property string result: of.result ?? ""

    x: of.x ?? 0
    y: of.y ?? 0
    Behavior on x {
        enabled: hand.x > 0  // it lies somewhere already
        NumberAnimation {
            duration: Theme.cardMove
            easing.type: Easing.OutCubic
        }
    }

    Item {  // my chips: when the hand is over they come back to me, or go
        readonly property bool isLying: Boolean(hand.of.bet) && !hand.result
        property real away: isLying ? 0 : 1
        visible: Boolean(hand.of.bet) && away < 1
        x: 20
        y: hand.cardWidth * 0.71 + 44 + away * (hand.of.isMine ? 420 : -900)
        opacity: (1 - away) * (hand.of.isWaiting ? 0.65 : 1)
        Behavior on away {
            NumberAnimation {
                duration: 600
                easing.type: Easing.InOutCubic
            }
        }
        ChipPiles {
            chips: hand.of.bet ?? 0
            chipWidth: 66
            x: -46 - 32 * (colors.length - 1)
            y: 24
        }
        Flat {
            x: -2
            y: -22
            width: bet.implicitWidth + 36
            height: 48
            color: Qt.alpha(Theme.dark, 0.62)
            line: 0
            Label {
                id: bet
                text: Texts.amount(hand.of.bet ?? 0)
                size: 34
                color: Theme.chips
                anchors.centerIn: parent
            }
        }
    }
    Flat {
        id: total
        property string lying  // changes when the card has come
        visible: lying
        width: Math.max(height, sum.implicitWidth + 40)
        height: 68
        x: (hand.of.edge ?? 0) - width / 2
        y: -hand.cardWidth * 0.71 - 28
        color: hand.of.isLit ? Theme.success : hand.of.hue === "red" ? Theme.danger : Theme.night
        line: 4
        borderColor: hand.of.isWaiting ? Theme.line : Theme.cream
        Behavior on x {
            enabled: total.visible
            NumberAnimation {
                duration: Theme.cardMove
                easing.type: Easing.OutCubic
            }
        }
        Binding on lying { value: hand.of.total ?? "" }
        Behavior on lying {
            SequentialAnimation {
                PauseAnimation { duration: Theme.cardMove }
                PropertyAction {}
            }
        }
        Label {
            id: sum
            text: total.lying
            size: 42
            color: Theme.cream
            anchors.centerIn: parent
        }
    }
    PrizeScroll {
        text: hand.result ? Texts.get("BLACKJACK_" + hand.result.toUpperCase()) : ""
        // Two blackjacks are a push, too.
        prize: hand.result === "blackjack" && hand.of.isPush ? Texts.get("BLACKJACK_PUSH")
            : hand.of.prize ? Texts.amount(hand.of.prize) : ""
        hue: hand.of.hue || "blue"
        width: Math.min(400, hand.cardWidth * 2.3)
        x: -width / 2
        y: hand.cardWidth * 0.71 - 62
    }
}
