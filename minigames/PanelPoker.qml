import QtQuick
import shell
import tables
import minigames

// Three hands for one stake: two small ones behind, mine in front.
Item {
    id: poker

    property alias controller: game
    readonly property string notice: game.win > 0 ? Texts.get("MINIGAME_WIN", Texts.amount(game.win)) : ""

    width: 760
    height: 372

    MinigamePokerController { id: game }

    component Hand: FiveCards {
        property int place: 0
        readonly property var of: game.hands[place] ?? {}
        cards: of.cards ?? []
        held: of.held ?? []
        prized: of.prized ?? null
        prize: !game.isTurning && of.prize ? Texts.get(of.prize) : ""
        sum: of.sum ? "+" + Texts.amount(of.sum) : ""
        hue: of.hue || "gold"
        drops: true
        apart: game.isTurning ? 150 : 0
        after: game.isDealt ? 0 : 600 * place
    }
    Repeater {
        model: 2
        Hand {
            required property int index
            place: index + 1
            cardWidth: 70
            step: 60
            scrollWidth: 330
            x: 196 + 368 * index
            y: 52
        }
    }
    Hand {
        touchable: game.isDealt && game.mayAct
        cardWidth: 106
        step: 126
        scrollWidth: 430
        x: 380
        y: 194
    }
    StakeRow {
        game: game
        what: "Mini"
        locked: !game.mayAct || game.isDealt
        valueWidth: 158
        x: 18
        y: 278
    }
    SecondaryButton {
        objectName: "BTN_MiniAct"
        text: game.isDealt ? Texts.get("CARDS_COUNT_POKER", game.toExchange) : Texts.get("DRAW_POKER_DEAL")
        enabled: game.mayAct
        width: 246
        height: 100
        x: 496
        y: 274
        Aiming { visible: game.mayAct }  // "deal" and "exchange" take turns
    }
    IconButton {
        objectName: "BTN_MiniPays"
        icon: "question"
        width: 76
        x: 408
        y: 278
    }
    PaySheet { game: game }
}
