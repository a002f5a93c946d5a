import QtQuick
import shell
import tables
import bingo

// Five cards of mine, and what I keep in two more hands above.
Item {
    id: poker

    property alias controller: game

    width: 640
    height: 660

    SmallPokerController { id: game }

    Plate {
        width: parent.width
        height: 548
        radius: 34
        lip: 8
        line: 5
        surface: Surface {
            light: "#2E9A78"
            dark: "#0E5342"
            rim: "#E0A050"
            edge: "#552614"
        }
    }
    Repeater {
        model: 2
        Item {
            id: other
            required property int index
            readonly property var of: game.hands[index + 1] ?? {}
            x: 16 + 308 * index
            y: 16
            width: 300
            height: 188
            Flat {
                anchors.fill: parent
                radius: 24
                color: Qt.alpha(Theme.dark, 0.28)
                line: other.of.prize ? 4 : 0
                borderColor: Theme.gold
            }
            FiveCards {
                cards: other.of.cards ?? []
                prized: other.of.isPlayed ? other.of.prized : null
                cardWidth: 66
                step: 53
                x: parent.width / 2
                y: 72
            }
            Label {
                text: other.of.prize ? Texts.get(other.of.prize) : Texts.get("BINGO_SMALL_HAND", other.index + 2)
                size: 30
                color: other.of.prize ? Theme.chips : Theme.cream
                x: 10
                width: 280
                y: 136
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    FiveCards {
        readonly property var of: game.hands[0] ?? {}
        cards: of.cards ?? []
        held: of.held ?? []
        prized: of.isPlayed ? of.prized : null
        touchable: game.isDealt && !game.isBusy
        apart: 100
        cardWidth: 114
        heldText: Texts.get("DRAW_POKER_HOLD")
        prize: of.prize ? Texts.get(of.prize) : ""
        hue: "red"
        x: parent.width / 2
        y: 392
    }
    Flat {
        visible: game.freePlays > 0 && !game.isDealt
        width: 400
        height: 58
        x: 120
        y: 222
        color: Theme.gold
        line: 4
        borderColor: Theme.goldRim
        Label {
            text: Texts.get("BINGO_SMALL_FREE_DEALS", game.freePlays)
            size: 30
            color: Theme.ink
            x: 16
            width: parent.width - 32
            horizontalAlignment: Text.AlignHCenter
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    SmallBet {
        game: game
        takesTurns: true
        title: game.isDealt ? Texts.get("CARDS_COUNT_POKER", game.exchanged) : Texts.get("DRAW_POKER_DEAL")
    }
}
