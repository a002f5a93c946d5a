import QtQuick
import engine
import shell
import tables
import blackjack

// A half-moon with the dealer behind it. One to four hands share the lower half; the stake is bottom left, what I can do
// bottom right.
Scene {
    BlackJackController { id: table }
    GameFrame {
        controller: table
        icon: "blackjack"
        title: Texts.get("GAME_27")
        soundBelow: false

        Picture {
            name: "glow"
            width: 760
            height: 420
            fillMode: Image.Stretch
            opacity: 0.5
            x: 580
            y: -90
        }
        Picture {
            name: "halfmoon"
            x: 40
            y: 106
            width: 1840
            height: 900
        }
        Picture {
            name: "croupier" + table.mood
            width: 296
            height: 199
            x: 812
            y: -6
        }
        Repeater {
            model: Math.max(4, table.hands.length)  // a list would make all anew at each change
            HandLight {
                required property int index
                of: table.hands[index] ?? {}
            }
        }
        PieceLayer { pieces: table.cards }
        Picture {
            name: "shoe"
            width: 240
            height: 200
            x: 1470
            y: 204
        }
        HandTold { of: table.dealer }
        Item {  // the insurance, on the printed band
            visible: table.insured > 0
            x: 960
            y: 510
            ChipPiles {
                chips: table.insured
                chipWidth: 66
                x: -46 - 32 * (colors.length - 1)
                y: 24
            }
            Label {
                text: Texts.amount(table.insured)
                size: 34
                color: Theme.chips
                x: -10
                y: -24
            }
        }
        Flat {  // what the round has brought; it goes to my chips
            id: won
            readonly property real chips: table.sum
            visible: opacity > 0
            opacity: 0
            width: sum.width + 72
            height: 96
            color: Qt.alpha(Theme.night, 0.92)
            line: 5
            borderColor: Theme.gold
            x: 960 - width / 2
            y: 436
            onChipsChanged: {
                shows.stop();
                opacity = 0;
                if (chips > 0)
                    shows.start();
            }
            Row {
                id: sum
                spacing: 14
                anchors.centerIn: parent
                Picture {
                    name: "chips"
                    size: 78
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: (table.mood === "-glad" ? "+" : "") + Texts.amount(won.chips)  // else only a stake comes back
                    size: 64
                    color: Theme.chips
                    raised: true
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            SequentialAnimation {
                id: shows
                PropertyAction {
                    target: won
                    property: "opacity"
                    value: 1
                }
                NumberAnimation {
                    target: won
                    property: "scale"
                    from: 0.4
                    to: 1
                    duration: 300
                    easing.type: Easing.OutBack
                }
                PauseAnimation { duration: 4000 }
                NumberAnimation {
                    target: won
                    property: "opacity"
                    to: 0
                    duration: 300
                }
            }
        }
        Repeater {
            model: Math.max(4, table.hands.length)
            HandTold {
                required property int index
                of: table.hands[index] ?? {}
                visible: index < table.hands.length
            }
        }
        StakeStepper {
            title: Texts.get("BLACKJACK_BET")
            text: Texts.amount(table.stake)
            leaps: table.stakeLeaps
            hasLess: table.hasOtherStake
            hasMore: table.hasOtherStake
            locked: !table.actions.includes("START")
            x: 28
            y: 952
        }
        ActionRow {
            actions: table.actions
            advice: table.advice
            more: table.more
            isTooDear: table.isTooDear
            x: 1892 - width
            y: 946
        }
        Spinner {  // on a slow line
            id: waits
            visible: table.isAsking
            size: 72
            x: 1742 - size / 2
            y: 958
            SequentialAnimation on opacity {
                running: waits.visible
                PropertyAction { value: 0 }
                PauseAnimation { duration: 700 }
                NumberAnimation { to: 1; duration: 200 }
            }
        }
        MatchNumbers {
            last: table.lastMatch
            current: table.match
            x: 1160
            y: 88
        }
        InsuranceCard {
            visible: table.isInsuring
            price: Texts.amount(table.insurance)
            x: 1138
            y: 396
        }
        RoundBanner {
            text: Texts.get("BLACKJACK_BLACKJACK")
            shown: table.hasBlackjack
        }
    }
}
