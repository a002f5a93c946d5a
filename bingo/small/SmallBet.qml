import QtQuick
import shell
import tables
import bingo

// The lowest row of a small game: its stake, and the gold button.
Item {
    id: row

    required property SmallGameController game
    property string title
    property bool ready: !game.isBusy
    property bool takesTurns: false  // it deals and exchanges

    y: 562
    width: 640
    height: 98

    StakeRow {
        game: row.game
        what: "Small"
        locked: row.game.isBusy
        valueWidth: 316 - 2 * Theme.control - 28
    }
    PrimaryButton {
        objectName: "BTN_SmallPlay"
        text: row.title
        enabled: row.ready
        size: 40
        x: 330
        width: 310
        height: 98
        Aiming { visible: row.takesTurns && row.ready }
    }
}
