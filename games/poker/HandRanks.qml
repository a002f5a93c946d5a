import QtQuick
import shell

// What beats what: each hand with an example.
Column {
    id: ranks

    readonly property var examples: [["ROYAL_FLUSH", "A-spade K-spade Q-spade J-spade 10-spade"],
        ["STRAIGHT_FLUSH", "9-heart 8-heart 7-heart 6-heart 5-heart"],
        ["FOUR_OF_A_KIND", "Q-spade Q-heart Q-diamond Q-club"],
        ["FULL_HOUSE", "K-spade K-heart K-club 9-diamond 9-club"],
        ["FLUSH", "A-diamond J-diamond 8-diamond 6-diamond 2-diamond"],
        ["STRAIGHT", "8-club 7-diamond 6-spade 5-heart 4-club"],
        ["THREE_OF_A_KIND", "7-spade 7-heart 7-diamond"],
        ["TWO_PAIR", "J-spade J-diamond 4-heart 4-club"],
        ["PAIR", "A-heart A-club"],
        ["HIGH_CARD", "K-diamond"]]

    spacing: 1
    Label {
        text: Texts.get("POKER_RANKS")
        strong: false
        size: 30
        width: parent.width
        height: 44
    }
    Repeater {
        model: ranks.examples
        Item {
            id: row
            required property int index
            required property var modelData
            width: parent.width
            height: 81
            Label {
                text: (row.index + 1) + "  " + Texts.get("MINI_POKER_" + row.modelData[0])
                size: 34
                width: parent.width - 330
                anchors.verticalCenter: parent.verticalCenter
            }
            MiniCards {
                cards: row.modelData[1].split(" ")
                x: parent.width - 304
            }
        }
    }
}
