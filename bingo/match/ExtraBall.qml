import QtQuick
import engine
import shell
import bingo

// One number short at the end: up to three more balls. A bought one shakes, then turns over.
KeyFence {
    id: stage

    required property ExtraBallController offer
    property var look: BingoLook.normal
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0

    readonly property bool isWon: offer.state === "won"
    readonly property bool isOver: isWon || offer.state === "lost"

    width: 1920
    height: 1080
    isSheet: true
    closed: true
    onBack: refusal.press()

    Touchable {  // a tap beside refuses
        id: refusal
        objectName: "BTN_Refuse"
        activeFocusOnTab: false
        x: -stage.beyond
        y: -stage.above
        width: parent.width + 2 * stage.beyond
        height: parent.height + 2 * stage.above
        onClicked: press()
        Aiming {}
        Rectangle {
            anchors.fill: parent
            color: Theme.dark
            opacity: 0.86
        }
    }
    MouseArea {  // but not one on the card or among the balls
        x: 60
        y: 290
        width: 1800
        height: 570
        hoverEnabled: true
    }
    Picture {
        name: stage.isWon ? "sunburst" : "glow"
        width: 1700
        height: stage.isWon ? 1700 : 900
        fillMode: Image.Stretch
        opacity: stage.isWon ? 0.7 : 0.5
        x: 110
        y: stage.isWon ? -310 : 60
    }
    Picture {
        name: stage.offer.state === "lost" ? "banner-red" : "banner-gold"
        width: 1060
        height: 240
        x: 430
        y: 16
        Label {
            objectName: "TXT_ExtraTitle"
            text: Texts.get(stage.isWon ? "YOU_WON" : stage.offer.state === "lost" ? "BETTER_LUCK_NEXT_TIME" : "BINGO_SO_CLOSE")
            size: 92
            raised: true
            color: Theme.cream
            x: 110
            width: parent.width - 220
            height: 208
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    BingoCard {
        look: stage.look
        numbers: stage.offer.numbers
        marks: stage.isWon ? -1 : stage.offer.marks
        wanted: stage.offer.wanted
        missing: stage.isWon ? 0 : 1
        goal: Texts.get(stage.isWon ? "PRIZE_BINGO" : "B_N_FOR_BINGO")
        isForBingo: true
        isWon: stage.isWon
        x: 96
        y: 330
        scale: 1.1
        transformOrigin: Item.TopLeft
    }
    Flat {
        x: 96
        y: 706
        width: 827
        height: 132
        radius: 44
        color: Theme.hollow
        line: 5
        borderColor: Theme.gold
        Picture {
            name: "trophy"
            size: 96
            x: 30
            y: 18
        }
        Label {
            text: Texts.get("HUD_BINGO")
            size: 38
            color: Theme.cream
            x: 148
            width: 300
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: (stage.isWon ? "+ " : "") + Texts.amount(stage.offer.reward)
            size: 76
            raised: true
            color: Theme.chips
            x: parent.width - width - 40
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Flat {
        x: 1000
        y: 400
        width: 830
        height: 260
        radius: 130
        color: "#0A1838"
        line: 8
        borderColor: "#E9A63A"
    }
    Repeater {
        model: 3
        Item {
            id: place
            required property int index
            readonly property bool isNext: index === stage.offer.current
            readonly property int number: stage.offer.balls[index] ?? 0
            x: 1030 + 262 * index
            y: 407
            width: 246
            height: 246
            Picture {
                visible: place.isNext
                name: "lamp-ring"
                size: 340
                anchors.centerIn: parent
            }
            Picture {
                id: covered
                name: "ball-covered"
                size: place.isNext ? 236 : 206
                anchors.centerIn: parent
                visible: opened.share < 0.5
                transform: Scale {
                    origin.x: covered.width / 2
                    xScale: Math.max(0, 1 - 2 * opened.share)
                }
                SequentialAnimation on rotation {
                    running: place.isNext && stage.offer.state === "shake"
                    loops: 10
                    NumberAnimation { to: 6; duration: 50 }
                    NumberAnimation { to: -6; duration: 100 }
                    NumberAnimation { to: 0; duration: 50 }
                }
            }
            BingoBall {
                id: opened
                property real share: place.number > 0 ? 1 : 0  // of the way round
                Behavior on share { NumberAnimation { duration: 500; easing.type: Easing.InOutQuad } }
                visible: share >= 0.5
                number: Math.max(1, place.number)
                size: place.isNext ? 236 : 206
                anchors.centerIn: parent
                transform: Scale {
                    origin.x: opened.width / 2
                    xScale: 2 * opened.share - 1
                }
            }
            Flat {
                visible: opened.share === 1 && place.number !== stage.offer.wanted
                width: 72
                height: 72
                x: 172
                y: 170
                color: Theme.danger
                line: 5
                borderColor: Theme.cream
                Icon {
                    name: "x"
                    line: true
                    size: 40
                    anchors.centerIn: parent
                }
            }
        }
    }
    Label {
        text: stage.isOver ? "" : Texts.get("BINGO_MAY_BE_YOURS", stage.offer.ballsLeft, stage.offer.wanted)
        size: 38
        strong: false
        color: Theme.cream
        x: 1000
        y: 306
        width: 830
        horizontalAlignment: Text.AlignHCenter
    }
    GameButton {
        objectName: "BTN_Purchase"
        rank: stage.offer.canPay ? "primary" : "secondary"
        visible: !stage.isOver
        text: Texts.get("BINGO_OPEN_BALL", Texts.amount(stage.offer.price))
        picture: "chips"
        size: 50
        busy: stage.offer.state === "wait"
        enabled: stage.offer.state === "ask" || busy
        x: 1000
        y: 706
        width: 680
        height: 132
        Aiming {}
    }
    Ring {
        visible: stage.offer.state === "ask"
        x: 1706
        y: 710
        width: 124
        height: 124
        thickness: 14
        value: stage.offer.share
        color: stage.offer.share > 0.3 ? Theme.turn : Theme.danger
        track: Theme.track
        Label {
            text: Math.ceil(stage.offer.left)
            size: 54
            anchors.centerIn: parent
        }
    }
    Pill {
        visible: stage.offer.untilMatch > 0
        icon: "clock"
        text: Texts.get("BINGO_NEXT_IN", stage.offer.untilMatch)
        color: Theme.night
        y: 912
        anchors.horizontalCenter: parent.horizontalCenter
    }
    CloseButton {
        objectName: "BTN_Refuse"
        x: 1784
        y: 176  // below the portal's own button
        Aiming {}
    }
    Confetti {
        readonly property bool isDue: stage.isWon
        onIsDueChanged: {
            if (isDue)
                burst(70);
        }
    }
}
