import QtQuick
import shell
import bingo

// The match on the cloth of its room: balls and prizes above it, the board of 90 beside it, and my cards, the best first.
Item {
    id: match

    property var look: BingoLook.normal
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0
    property int covered: 0  // so much at the right edge, by the chat or a small game
    readonly property alias table: controller
    readonly property alias isOpen: controller.isOpen
    readonly property alias isRunning: controller.isRunning
    readonly property alias isOffering: extra.isOpen  // an extra ball: there are seconds to decide
    readonly property alias isAsking: lesson.isAsking  // a room that may become a lesson shows nothing of its own yet

    readonly property int count: controller.cards.length
    readonly property int rows: count > 1 ? 2 : 1
    readonly property var prizeKeys: ["HUD_LINE", "HUD_TWOLINE", "HUD_BINGO", "HUD_SUPERBINGO"]

    width: 1920
    height: 1080

    BingoMatchController {
        id: controller
        onFound: (card, cell, treasure, count) => {
            const from = cards.itemAt(card)?.placeOf(cell);
            const token = flying.createObject(tokens, {
                name: treasure === "star" ? "star" : "jewel-" + treasure,
                from: from ? tokens.mapFromItem(cards.itemAt(card), from.x, from.y) : Qt.point(1900, 600),
                to: controller.counterOf(treasure),
                wait: 90 * tokens.children.length
            });
            token.arrived.connect(() => controller.arrived(treasure, count));
            token.leave();
        }
    }
    Component {
        id: flying
        FlyingToken {}
    }

    NumberBoard {
        balls: controller.balls.slice(0, controller.seen)
        x: controller.isOpen ? 18 : -300 - match.beyond
        y: 130
        visible: x > -290 - match.beyond
        Behavior on x {
            enabled: controller.moves
            NumberAnimation { duration: 400; easing.type: Easing.OutCubic }
        }
    }
    Loader {
        active: controller.isRunning && !match.isAsking
        x: 622
        sourceComponent: BallTrack {
            balls: controller.balls
            speed: controller.speed
            moves: controller.moves
        }
    }
    Row {
        x: 914
        y: 160
        spacing: 7
        Repeater {
            model: 4
            PrizeRow {
                required property int index
                readonly property var prize: controller.prizes[index] ?? ({})
                objectName: "PRIZE_" + index
                visible: (prize.amount ?? 0) > 0 && !match.isAsking
                title: prize.ball === 0 ? Texts.get("BINGO_POT") : Texts.get(match.prizeKeys[index], prize.ball ?? 0)
                amount: Texts.amount(prize.amount ?? 0)
                rows: index < 3 ? index + 1 : 0
                status: prize.userId ? "won" : controller.isRunning && index === controller.goal - 1 ? "next" : ""
                winner: prize.winner ?? ""
                others: prize.others ?? 0
                userId: prize.userId ?? ""
                hasProfile: prize.hasProfile ?? false
                picture: prize.picture ?? ""
                // The super bingo can only be won within so many balls.
                opacity: controller.isRunning && prize.ball > 0 && controller.balls.length > prize.ball ? 0.45 : 1
            }
        }
    }

    Flickable {
        id: cloth
        visible: controller.isOpen
        x: 328
        y: 300 + match.above / 2
        width: 1592 + match.beyond - match.covered
        height: 640
        clip: true
        contentWidth: Math.max(width, 16 + Math.ceil(match.count / match.rows) * 772 + 24)
        interactive: contentWidth > width
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.DragOverBounds

        // Few cards lie in the middle, and a single one is large.
        readonly property real zoom: match.count === 1 ? Math.min(1.7, (1560 - match.covered) / 752) : 1
        readonly property real first: match.count > 2 ? 16 : (1592 - match.covered - 752 * zoom) / 2
        readonly property int firstColumn: Math.floor(contentX / 772)
        readonly property int lastColumn: Math.floor((contentX + width) / 772)

        Repeater {
            id: cards
            model: controller.cards
            Loader {
                id: place
                required property int index
                required property var modelData
                readonly property int column: Math.floor(modelData.place / match.rows)
                readonly property bool isSeen: column >= cloth.firstColumn && column <= cloth.lastColumn
                // Columns in view and the next one are built; what has been built once is kept.
                readonly property bool isNear: column >= cloth.firstColumn - 1 && column <= cloth.lastColumn + 1

                function placeOf(cell: int): point {
                    return Qt.point((56 + cell % 9 * 80) * cloth.zoom, (100 + Math.floor(cell / 9) * 74) * cloth.zoom);
                }
                active: false
                onIsNearChanged: if (isNear) active = true
                Component.onCompleted: {
                    if (isNear)
                        active = true;
                    if (controller.moves)
                        coming.start();
                }
                readonly property bool falls: controller.isFalling
                onFallsChanged: if (falls) falling.start()
                visible: isSeen || slide.running
                x: cloth.first + 772 * column
                y: match.count === 1 ? 320 - 153 * cloth.zoom : 12 + 318 * (modelData.place % match.rows)
                Behavior on x {
                    enabled: controller.moves && controller.slides
                    NumberAnimation { id: slide; duration: 300; easing.type: Easing.OutCubic }
                }
                Behavior on y {
                    enabled: controller.moves && controller.slides
                    NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
                }
                transform: Translate { id: shift }
                // They come in one by one, and fall so after an own bingo.
                SequentialAnimation {
                    id: coming
                    PropertyAction { target: shift; property: "y"; value: 700 }
                    PauseAnimation { duration: 60 * place.index }
                    NumberAnimation { target: shift; property: "y"; to: 0; duration: 260; easing.type: Easing.OutCubic }
                }
                SequentialAnimation {
                    id: falling
                    PauseAnimation { duration: 50 * place.modelData.place }
                    NumberAnimation { target: shift; property: "y"; to: 900; duration: 500; easing.type: Easing.InCubic }
                }
                sourceComponent: BingoCard {
                    readonly property var at: place.modelData
                    scale: cloth.zoom
                    transformOrigin: Item.TopLeft
                    look: match.look
                    numbers: at.numbers
                    stars: at.stars
                    gems: at.gems
                    marks: at.marks
                    hit: at.hit
                    missing: at.missing
                    row: at.row
                    wanted: at.wanted
                    title: Texts.get("BINGO_CARD", at.number)
                    goal: Texts.get(["B_N_FOR_LINE", "B_N_FOR_DOUBLE_LINE", "B_N_FOR_BINGO"][controller.goal - 1])
                    isForBingo: controller.goal === 3
                    waiting: at.waiting
                    moves: controller.moves
                }
            }
        }
    }
    Rectangle {  // more lies beyond the edge
        visible: controller.isOpen && cloth.interactive && !cloth.atXEnd
        x: 1872 + match.beyond - match.covered
        y: 300 + match.above / 2
        width: 48
        height: 640
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: Qt.alpha(match.look.cloth.dark, 0) }
            GradientStop { position: 1; color: Qt.alpha(match.look.cloth.dark, 0.9) }
        }
    }

    // These cover the bar below, too.
    Item {
        id: tokens
        parent: match.parent
        z: 2
        width: 1920
        height: 1080
    }
    BingoTutorial {
        id: lesson
        beyond: match.beyond
        above: match.above
        parent: match.parent
        z: 2
    }
    Loader {
        parent: match.parent
        z: 3
        active: controller.win.prize !== undefined
        sourceComponent: BingoWinners {
            controller: match.table
            look: match.look
            beyond: match.beyond
            above: match.above
        }
    }
    Loader {
        id: offer
        parent: match.parent
        z: 3
        active: extra.isOpen
        sourceComponent: ExtraBall {
            offer: extra
            look: match.look
            beyond: match.beyond
            above: match.above
        }
    }
    ExtraBallController {
        id: extra
        isFree: controller.win.prize === undefined
    }
}
