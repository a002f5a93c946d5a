import QtQuick
import engine
import shell
import portal
import tables
import videobingo

// Balls above, drum and bonus bar at the left, four cards, ten places for extra balls, and below what can be done.
Scene {
    id: scene

    readonly property bool isReady: machine.phase === "ready"
    readonly property bool isOffered: machine.phase === "offer"
    readonly property bool isChoosing: machine.phase === "lucky"
    readonly property bool isFree: machine.price === 0
    readonly property real foot: (height - 1080) / 2  // so much lower lies the bar on a tablet
    // What needs the player's whole attention covers the portal's bar, too.
    readonly property bool isCovered: machine.hasHelp || machine.isRevealed || machine.bingo > 0 || allBets.open

    z: isCovered ? Levels.curtain : Levels.place

    VideoBingoController { id: machine }
    GameFrame {
        controller: machine
        town: "backdrop-disco"
        icon: "videobingo"
        title: Texts.get("GAME_68")
        tip: machine.tip
        hasLights: false
        soundBelow: false
        cornerMargin: 1920 - 1206 + (scene.width - 1920) / 2  // in the bar below, which lies in the area
        cornerY: 970 + 2 * scene.foot

        MachineGlass {
            visible: !machine.hasWholeBar
            x: 598
            y: 8
            width: 1298
            height: 172
        }
        Repeater {
            id: drawn

            readonly property int places: Math.max(30, machine.ballsInAll, machine.balls.length)
            readonly property int rows: places > 45 ? 3 : 2
            readonly property int columns: Math.ceil(places / rows)
            readonly property real pitch: 1269 / columns
            readonly property real size: Math.min(pitch * 0.95, 162 / rows - 1)

            model: machine.hasWholeBar ? 0 : places
            Item {
                id: place
                required property int index
                readonly property int number: machine.balls[index] ?? 0
                x: 616 + (index % drawn.columns) * drawn.pitch
                y: 14 + Math.floor(index / drawn.columns) * 162 / drawn.rows
                width: drawn.size
                height: drawn.size
                onNumberChanged: if (number) falls.restart()
                Flat {
                    visible: !place.number
                    anchors.fill: parent
                    anchors.margins: 8
                    color: Qt.alpha("white", 0.08)
                    line: 0
                }
                MachineBall {
                    id: ball
                    visible: place.number > 0
                    number: Math.max(1, place.number)
                    size: place.width
                    ParallelAnimation {
                        id: falls
                        NumberAnimation {
                            target: ball
                            property: "x"
                            from: 188 - place.x
                            to: 0
                            duration: machine.isTurbo ? 100 : 350
                            easing.type: Easing.OutCubic
                        }
                        NumberAnimation {
                            target: ball
                            property: "y"
                            from: 350 - place.y
                            to: 0
                            duration: machine.isTurbo ? 100 : 350
                            easing.type: Easing.OutCubic
                        }
                    }
                }
            }
        }
        MachineDrum {
            objectName: scene.isOffered ? "BTN_Drum" : ""
            enabled: scene.isOffered
            isOnce: true
            ball: machine.isRevealed ? 0 : machine.ball
            lucky: machine.isLucky
            shutter: machine.shutter
            price: scene.isOffered || (scene.isChoosing && !scene.isFree) ? (scene.isFree ? Texts.get("VIDEOBINGO_FREE") : Texts.amount(machine.price)) : ""
            priceTitle: machine.isLucky ? Texts.get("VIDEOBINGO_LUCKY_BALL") : Texts.get("VIDEOBINGO_EXTRA_BALL")
            free: scene.isFree
            lamps: machine.shutter ? machine.steps : 0
            lit: machine.shutter - 1
            width: 456
            x: 0
            y: 164
        }
        BonusStars {
            visible: Boolean(machine.bar.isThere) && !chance.visible
            bar: machine.bar
            x: 22
            y: 664
        }
        BestChance {
            id: chance
            visible: Boolean(machine.chance) && !scene.isReady
            chance: machine.chance ?? null
            x: 22
            y: 664
        }
        Repeater {
            model: machine.cards.length
            MachineCard {
                required property int index
                of: machine.cards[index] ?? ({})
                number: index
                bet: machine.bet
                colors: machine.colors
                canTurn: scene.isReady
                canChoose: scene.isChoosing
                x: 456 + (index % 2) * 568
                y: 196 + Math.floor(index / 2) * 360
            }
        }
        MachineGlass {
            x: 1590
            y: 188
            width: 306
            height: 722
        }
        Repeater {
            model: machine.places.length
            ExtraPlace {
                required property int index
                objectName: "BTN_Place" + index
                of: machine.places[index] ?? ({})
                x: 1604 + (index % 2) * 146
                y: 202 + Math.floor(index / 2) * 140
            }
        }
        Pill {
            visible: scene.isChoosing || (scene.isOffered && machine.news !== "")
            text: scene.isChoosing ? Texts.get("VIDEOBINGO_CHOOSE") : machine.news === "bingo"
                ? Texts.get("VIDEOBINGO_ONE_FOR_BINGO") : machine.news === "bonus" ? Texts.get("VIDEOBINGO_ONE_FOR_BONUS") : ""
            color: Qt.alpha(Theme.dark, 0.9)
            x: 1016 - width / 2
            y: 516
        }
        Rectangle {
            y: 924 + scene.foot
            x: -960
            width: parent.width + 1920
            height: 400
            gradient: Gradient {
                GradientStop {
                    position: 0
                    color: "#4A2488"
                }
                GradientStop {
                    position: 0.4
                    color: "#1E0B4C"
                }
            }
            Rectangle {
                width: parent.width
                height: 5
                color: "#B48CFF"
            }
        }
        Row {
            x: 28
            y: 970 + scene.foot
            spacing: 16
            IconButton {
                id: question
                objectName: "BTN_Help"
                icon: "question"
                enabled: !machine.cards.some(card => card.shines)
            }
            IconButton {
                objectName: "BTN_Swap"
                icon: "shuffle"
                enabled: scene.isReady
            }
        }
        DropdownAdvanced {
            id: allBets  // under the value, which lets touches through
            objectName: "DPN_Bet"
            enabled: scene.isReady
            options: machine.bets.map(bet => Texts.amount(bet * machine.cardsIn)).reverse()
            current: machine.bets.length - 1 - machine.betIndex
            x: 396
            y: 980 + scene.foot
            width: 180
            height: 76
        }
        StakeStepper {
            title: Texts.get("VIDEOBINGO_BET")
            text: Texts.amount(machine.bet * machine.cardsIn)
            leaps: machine.stakeLeaps
            hasLess: machine.hasOtherBet
            hasMore: machine.hasOtherBet
            locked: !scene.isReady
            valueWidth: 220
            x: 264
            y: 970 + scene.foot
        }
        Item {
            x: 716
            y: 970 + scene.foot
            width: 260
            height: 96
            Label {
                text: Texts.get("VIDEOBINGO_WIN")
                size: Theme.least
                color: Theme.mist
                width: parent.width
                y: -42
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                objectName: "TXT_Win"
                property real shown: machine.won  // it counts down as it goes over into the balance
                Behavior on shown {
                    enabled: targetValue === 0
                    NumberAnimation { duration: 500 }
                }
                visible: shown >= 1
                text: Texts.amount(Math.round(shown))
                size: 64
                color: Theme.chips
                raised: true
                width: parent.width
                y: 6
                horizontalAlignment: Text.AlignHCenter
            }
        }
        Row {
            x: 1892 - width
            y: 950 + scene.foot
            spacing: 18
            MachineSwitch {
                objectName: "TGL_Turbo"
                visible: !machine.isSelling
                icon: "lightning"
                text: Texts.get("VIDEOBINGO_TURBO")
                isOn: machine.isTurbo
            }
            MachineSwitch {
                objectName: "TGL_Auto"
                visible: !machine.isSelling
                icon: "repeat"
                text: Texts.get("VIDEOBINGO_AUTO")
                isOn: machine.isAutomatic
                Aiming {}
            }
            GameButton {
                id: play
                objectName: "BTN_Play"
                rank: machine.canPay ? "primary" : "secondary"
                visible: !machine.isSelling
                enabled: scene.isReady
                text: Texts.get("VIDEOBINGO_PLAY")
                size: 48
                width: 300
                height: 112
                Aiming {}
                TouchKey {
                    key: Qt.Key_Space
                    enabled: !scene.isCovered
                    onTouched: play.clicked()
                }
            }
            GameButton {
                id: finish
                objectName: "BTN_Finish"
                rank: scene.isFree || scene.isChoosing ? "quiet" : "primary"
                visible: machine.isSelling
                enabled: scene.isOffered || scene.isChoosing
                text: Texts.get("COLLECT")
                size: 42
                width: 264
                height: 112
                Aiming {}
            }
            GameButton {
                id: extra
                objectName: "BTN_Extra"
                rank: scene.isFree ? "primary" : "quiet"
                visible: machine.isSelling && !scene.isChoosing
                enabled: scene.isOffered
                isOnce: true
                text: scene.isFree ? Texts.get("VIDEOBINGO_TAKE") : Texts.get("VIDEOBINGO_BUY_FOR", Texts.amount(machine.price))
                size: 48
                width: 370
                height: 112
                Aiming {}
            }
            PrimaryButton {
                objectName: "BTN_Best"
                visible: scene.isChoosing
                text: Texts.get("VIDEOBINGO_BEST")
                size: 48
                width: 370
                height: 112
                Aiming {}
            }
        }
        MatchNumbers {
            visible: !scene.isOffered && !scene.isChoosing  // a ball's price lies there
            last: machine.lastMatch
            current: machine.match
            x: 22
            y: 600
        }
        MachineLesson {
            target: ({ play: play, extra: extra, collect: finish, help: question })[machine.lesson] ?? null
            text: machine.lesson ? Texts.get(({
                play: "VIDEOBINGO_LESSON_PLAY",
                extra: "VIDEOBINGO_LESSON_EXTRA",
                collect: "VIDEOBINGO_LESSON_COLLECT",
                help: "VIDEOBINGO_LESSON_HELP",
                close: "VIDEOBINGO_LESSON_CLOSE"
            })[machine.lesson]) : ""
        }
    }
    TravellingChips {}
    Loader {
        active: machine.isRevealed
        width: 1920
        height: 1080
        anchors.centerIn: parent
        sourceComponent: BingoReveal {
            ball: machine.ball
            step: machine.step
            steps: machine.steps
            canShow: machine.phase === "reveal"
            chance: machine.chance
            card: machine.cards[machine.chance?.card ?? 0] ?? ({})
            colors: machine.colors
            bet: machine.bet
        }
    }
    Loader {
        active: machine.hasHelp
        anchors.fill: parent
        sourceComponent: MachineHelp {
            shapes: machine.shapes
            lacks: machine.lacks
            colors: machine.colors
            bet: machine.bet
            beginsAtEnd: machine.lesson !== ""
        }
    }
    PointSelectorComponent {
        visible: machine.hasHelp && machine.lesson === "close"
        direction: "up"
        x: scene.width / 2 + 880
        y: scene.height / 2 - 440
    }
    BingoPrize { chips: machine.bingo }
}
