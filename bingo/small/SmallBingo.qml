import QtQuick
import shell
import bingo

// A bingo of its own for play chips: balls, six bubbles that show what a line pays by now, and cards of 5 × 5. Only one
// or two of them are large; a touch on a small one takes it there.
Item {
    id: small

    property alias controller: game
    readonly property bool isPlaying: game.isBusy

    width: 640
    height: 660

    SmallBingoController { id: game }

    component Card: Pressable {
        id: card
        property int number
        property bool small
        property int at: number
        readonly property var of: game.cards[at] ?? { numbers: [], winning: [], gift: -1 }
        readonly property real each: (width - width * 0.06) / 5
        objectName: "BTN_SmallCard"
        onClicked: select(at)
        Plate {
            anchors.fill: parent
            radius: card.small ? 10 : 26
            lip: card.small ? 3 : 8
            line: card.small ? 2 : Theme.rim
            surface: card.of.winning.length ? Surfaces.primary : [Surfaces.coral, Surfaces.violet][card.at % 2]
        }
        Flat {  // one number more
            visible: card.of.isHot ?? false
            anchors.fill: parent
            radius: card.small ? 10 : 26
            color: "transparent"
            line: card.small ? 4 : 8
            borderColor: Theme.gold
        }
        Repeater {
            model: 25
            Item {
                id: place
                required property int index
                readonly property int called: card.of.numbers[index] ?? 0
                readonly property bool isMarked: called === 0 || game.balls.includes(called)
                readonly property bool wins: card.of.winning.includes(index)
                x: card.width * 0.03 + index % 5 * card.each
                y: card.width * 0.04 + Math.floor(index / 5) * card.each
                width: card.each
                height: card.each
                Flat {
                    anchors.fill: parent
                    anchors.margins: 1
                    radius: card.small ? 3 : 10
                    color: place.wins ? Theme.gold : card.small && place.isMarked ? "#2F7BE8" : "#FFFDF6"
                    line: 0
                }
                Picture {
                    visible: !card.small && (place.isMarked || place.index === card.of.gift)
                    name: place.called === 0 ? "star" : place.isMarked ? "stamp-blue" : "gift"
                    size: parent.width * 0.86
                    opacity: place.isMarked ? 1 : 0.4
                    anchors.centerIn: parent
                }
                Label {
                    visible: !card.small && place.called > 0
                    text: place.called
                    size: 34
                    color: place.isMarked ? "white" : Theme.ink
                    anchors.centerIn: parent
                }
            }
        }
    }

    Flat {
        x: 60
        y: 18
        width: 580
        height: 88
        color: "#0A1838"
        line: 5
        borderColor: "#E9A63A"
    }
    Repeater {
        model: Math.max(0, Math.min(6, game.balls.length - 1))
        BingoBall {
            required property int index
            number: game.balls[index + 1] ?? 1
            size: 74
            x: 134 + 82 * index
            y: 25
        }
    }
    Picture {
        name: "lamp-ring"
        size: 142
        x: -6
        y: -8
    }
    BingoBall {
        visible: game.balls.length > 0
        number: game.balls[0] ?? 1
        size: 98
        x: 16
        y: 14
    }
    Row {
        y: 134
        spacing: 8
        Repeater {
            model: game.times
            Flat {
                id: bubble
                required property int index
                required property var modelData
                readonly property bool isLit: index === game.step
                width: 100
                height: 66
                color: isLit ? Theme.gold : index < game.step ? Qt.alpha(Theme.hollow, 0.5) : "#2C52A8"
                line: isLit ? 5 : Theme.rim
                borderColor: isLit ? "#FFF7DC" : Theme.line
                Label {
                    text: Texts.shortAmount(game.stake * bubble.modelData)
                    size: 30
                    width: parent.width - 16
                    horizontalAlignment: Text.AlignHCenter
                    color: bubble.isLit ? Theme.ink : bubble.index < game.step ? "#6E8BCB" : Theme.cream
                    anchors.centerIn: parent
                }
            }
        }
    }

    Item {  // the cards
        visible: small.isPlaying
        y: 212
        width: parent.width
        height: 336
        Card {
            number: 0
            at: game.cards.length > 2 ? game.shown : 0
            width: 314
            height: 336
        }
        Card {
            visible: game.cards.length === 2
            number: 1
            x: 326
            width: 314
            height: 336
        }
        Grid {
            id: others
            readonly property int count: game.cards.length > 2 ? game.cards.length : 0
            readonly property real each: (314 - 8 * (columns - 1)) / columns
            columns: Math.max(1, Math.ceil(Math.sqrt(count)))
            spacing: 8
            x: 326
            Repeater {
                model: others.count
                Card {
                    required property int index
                    number: index
                    small: true
                    width: others.each
                    height: others.each * 1.05
                }
            }
        }
    }
    Grid {  // what may be bought
        visible: !small.isPlaying
        y: 212
        columns: 2
        spacing: 12
        Repeater {
            model: game.packs.length
            Pressable {
                id: pack
                required property int index
                readonly property bool isChosen: index === game.pack
                readonly property bool isFree: index === 0 && game.freePlays > 0
                objectName: "BTN_SmallPack"
                width: 314
                height: 124
                onClicked: select(index)
                Plate {
                    anchors.fill: parent
                    radius: 30
                    lip: 6
                    line: pack.isChosen ? 6 : Theme.rim
                    sink: pack.sink
                    surface: pack.isChosen ? Surfaces.primary : Surfaces.tool
                }
                Label {
                    text: Texts.get("BINGO_SMALL_CARDS", game.packs[pack.index] ?? 1)
                    size: 38
                    color: pack.isChosen ? Theme.ink : Theme.cream
                    x: 20
                    width: parent.width - 40
                    y: 14 + pack.sink
                    horizontalAlignment: Text.AlignHCenter
                }
                Label {
                    text: pack.isFree ? Texts.get("BINGO_SMALL_FREE") : Texts.amount(game.stake * (game.packs[pack.index] ?? 1))
                    size: 32
                    color: pack.isChosen ? Theme.ink : Theme.chips
                    x: 20
                    width: parent.width - 40
                    y: 62 + pack.sink
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
    }
    Row {
        visible: !small.isPlaying
        y: 478
        spacing: 16
        Toggle {
            objectName: "TGL_SmallAuto"
            on: game.isAutomatic
        }
        Label {
            text: Texts.get("BINGO_SMALL_AUTO")
            size: 32
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Grid {  // one after another, all that wins
        id: forms
        property int shown: 0
        visible: !small.isPlaying
        columns: 5
        spacing: 2
        x: 560
        y: 474
        Timer {
            interval: 300
            repeat: true
            running: forms.visible && small.visible
            onTriggered: forms.shown = (forms.shown + 1) % Math.max(1, game.forms.length)
        }
        Repeater {
            model: 25
            Rectangle {
                required property int index
                width: 13
                height: 13
                radius: 3
                color: (game.forms[forms.shown] ?? []).includes(index) || index === 12 ? Theme.gold : "#4A6FC4"
            }
        }
    }
    SmallBet {
        game: game
        ready: game.isRunning || !game.isBusy
        title: Texts.get(game.isRunning ? "BINGO_SMALL_STOP" : "BINGO_SMALL_PLAY")
    }
}
