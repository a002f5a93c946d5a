import QtQuick
import shell

// A small game's stake: the game has `stake`, `hasLess` and `hasMore`.
StakeStepper {
    id: row

    required property var game

    text: Texts.shortAmount(row.game.stake)
    picture: ""
    hasLess: row.game.hasLess
    hasMore: row.game.hasMore
}
