import QtQuick
import engine
import shell
import tables
import jokerpoker

// One to ten hands for one player. Mine is the lowest and largest; the others lie above it in one or two rows.
Scene {
    JokerPokerController { id: table }
    GameFrame {
        id: frame
        controller: table
        icon: "jokerpoker"
        title: Texts.get("GAME_51")
        soundBelow: false

        readonly property int others: table.hands.length - 1
        readonly property bool inRows: others > 3
        readonly property int perRow: inRows ? Math.ceil(others / 2) : others

        Picture {
            name: "harlequin"
            y: 104
            width: 1920
            height: 980
        }
        GoldenPot {  // slides in as soon as the table stands
            amount: table.pot
            isHot: table.isHot
            winner: table.potWinner
            x: 560
            y: table.isOpen ? -26 : -height
            Behavior on y {
                NumberAnimation {
                    duration: 500
                    easing.type: Easing.OutQuad
                }
            }
        }
        Picture {
            visible: frame.others === 0
            name: "jester"
            width: 292
            height: 540
            x: 1578
            y: 366
        }
        Repeater {
            model: 9  // a list would make all anew at each change
            FiveCards {
                id: other
                required property int index
                readonly property var of: table.hands[index + 1] ?? {}
                readonly property int row: frame.inRows && index >= frame.perRow ? 1 : 0
                readonly property int inRow: row === 0 ? frame.perRow : frame.others - frame.perRow
                visible: index < frame.others
                cards: of.cards ?? []
                held: of.held ?? []
                prized: of.prized ?? null
                prize: !table.isTurning && of.prize ? Texts.get(of.prize) : ""
                sum: of.sum ? "+" + Texts.amount(of.sum) : ""
                hue: of.hue || "gold"
                apart: table.isTurning && !table.isDealt ? 17 : 0
                after: 85 * (index + 1)
                cardWidth: frame.inRows ? 100 : 150
                step: frame.inRows ? 61 : 92
                scrollWidth: frame.inRows ? 330 : 460
                x: 960 + (index - row * frame.perRow - (inRow - 1) / 2) * (frame.inRows ? 366 : 580)
                y: frame.inRows ? 292 + row * 172 : 352
            }
        }
        FiveCards {
            readonly property var of: table.hands[0] ?? {}
            touchable: table.isDealt && table.mayAct
            cards: of.cards ?? []
            held: of.held ?? []
            prized: of.prized ?? null
            prize: !table.isTurning && of.prize ? Texts.get(of.prize) : ""
            sum: of.sum ? "+" + Texts.amount(of.sum) : ""
            hue: of.hue || "gold"
            heldText: Texts.get("DRAW_POKER_HOLD")
            apart: table.isTurning ? 50 : 0
            cardWidth: frame.others === 0 ? 250 : 196
            step: cardWidth + 16
            scrollWidth: cardWidth * 3.2
            x: frame.others === 0 ? 870 : 960
            y: frame.others === 0 ? 596 : frame.inRows ? 726 : 700
        }
        Pill {
            visible: text && frame.others === 0
            text: table.held ? Texts.get(table.held) : ""
            color: Qt.alpha(Theme.dark, 0.62)
            x: 870 - width / 2
            y: 286
        }
        RoundBanner {
            text: Texts.get(table.praise === 2 ? "JOKPOK_BIG_WIN" : "JOKPOK_NICE_WIN")
            shown: table.praise > 0
            grand: table.praise === 2
            sum: table.win
            stays: 4000
        }
        Rectangle {
            x: -width / 2 + 960
            y: 934
            width: frame.width
            height: frame.height
            gradient: Gradient {
                GradientStop { position: 0; color: "#3F2390" }
                GradientStop { position: 146 / frame.height; color: "#1A0C46" }
            }
            Rectangle {
                width: parent.width
                height: 5
                color: "#F0B03C"
            }
        }
        StakeStepper {
            what: "Stake"
            titleY: -34  // below the golden line
            title: Texts.get("JOKPOK_BET")
            text: Texts.amount(table.stake)
            locked: !table.mayAct || table.isDealt
            hasLess: table.steps.lessStake ?? false
            hasMore: table.steps.moreStake ?? false
            valueWidth: 230
            x: 28
            y: 976
        }
        StakeStepper {
            what: "Hands"
            titleY: -34
            title: Texts.get("JOKPOK_HANDS")
            text: table.count
            picture: "card-back"
            locked: !table.mayAct || table.isDealt
            hasLess: table.steps.lessHands ?? false
            hasMore: table.steps.moreHands ?? false
            valueWidth: 150
            x: 530
            y: 976
        }
        Label {
            text: Texts.get("JOKPOK_WIN")
            size: 28
            color: Theme.mist
            x: 930
            y: 942
            width: 420
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            property real counted: table.win
            text: Texts.amount(Math.round(counted))
            size: 68
            color: Theme.chips
            raised: true
            x: 930
            y: 976
            width: 420
            horizontalAlignment: Text.AlignHCenter
            Behavior on counted {
                id: counts
                NumberAnimation { duration: counts.targetValue > 0 ? 500 : 125 }
            }
        }
        GameButton {
            objectName: "BTN_Act"
            rank: table.isTooDear ? "secondary" : "primary"
            text: table.isDealt ? Texts.get("CARDS_COUNT_POKER", table.toExchange) : Texts.get("DRAW_POKER_DEAL")
            enabled: table.mayAct
            size: 48
            width: 500
            height: 116
            x: 1392
            y: 950
            Aiming { visible: table.mayAct }  // "deal" and "exchange" take turns
        }
        Pressable {  // pulls the pay table out
            objectName: "BTN_Pays"
            width: 96 + Fit.left
            height: 250
            x: -20 - Math.max(0, (frame.width - 1920) / 2)
            y: 470
            Plate {
                anchors.fill: parent
                radius: 30
                lip: 8
                line: 4
                surface: Surfaces.tool
            }
            Picture {
                name: "cup"
                size: 62
                x: 26 + Fit.left
                y: 28
            }
            Icon {
                name: "caret-right"
                size: 44
                x: 36 + Fit.left
                y: 170
            }
        }
    }
    CloseArea {
        objectName: "BTN_BesidePays"
        open: table.hasPays
        visible: pays.x > -pays.width - 60
        anchors.fill: parent

        Rectangle {
            anchors.fill: parent
            color: Theme.dark
            opacity: table.hasPays ? 0.5 : 0
            visible: opacity > 0
            Behavior on opacity { NumberAnimation { duration: 250 } }
        }
        Panel {
            id: pays
            title: Texts.get("JOKPOK_PAYS")
            paper: false
            closable: true
            width: 860
            height: 960
            x: table.hasPays ? Fit.left + 24 : -width - 60
            y: 102  // below the bar's handle
            Behavior on x {
                NumberAnimation {
                    duration: 250
                    easing.type: Easing.OutExpo
                }
            }
            PlayingCard {
                face: "golden"
                width: 84
                x: 44
                y: -126
                rotation: -9
            }
            PayRows {
                prizes: table.pays.map(row => ({
                    name: Texts.get(row.name),
                    cards: row.cards,
                    times: "× " + row.times,
                    sum: Texts.amount(row.sum),
                    lit: row.lit
                }))
                rowHeight: 60
                x: 36
                y: 14
                width: parent.width - 72
            }
            Label {
                text: Texts.get("JOKPOK_PAYS_GOLDEN")
                strong: false
                size: 28
                color: Theme.mist
                x: 36
                y: 788
                width: parent.width - 72
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                visible: table.count > 1
                text: Texts.get("JOKPOK_PAYS_EACH", table.count, Texts.amount(table.stake / table.count))
                strong: false
                size: 28
                x: 36
                y: 748
                width: parent.width - 72
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    GoldenFall { won: table.golden }
    WaitBar {}
}
