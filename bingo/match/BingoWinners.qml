import QtQuick
import engine
import shell
import bingo

// Over the match: who has won with which ball. The ball grows out of its ring; an own win has the sunburst, the winning
// card and the sum of all that it brings. Nothing below plays on by itself, but a finger may be on its way to a card.
KeyFence {
    id: stage

    required property BingoMatchController controller
    property var look: BingoLook.normal
    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0

    readonly property var win: controller.win
    readonly property bool isMine: win.isMine ?? false
    readonly property var winners: (win.winners ?? []).slice(0, isMine ? 1 : 2)
    readonly property int others: (win.winners ?? []).length - winners.length
    readonly property var card: controller.cards[win.card] ?? null
    // Mine: ball, face, card. Else the ball beside one face or between two.
    readonly property int ballAt: isMine ? 300 : winners.length === 1 ? 690 : 960

    width: 1920
    height: 1080
    isSheet: true
    takesBackAlone: true
    closed: true

    Rectangle {
        x: -stage.beyond
        y: -stage.above
        width: parent.width + 2 * stage.beyond
        height: parent.height + 2 * stage.above
        color: Theme.dark
        opacity: stage.isMine ? 0.88 : 0.85
    }
    Picture {
        visible: stage.isMine
        name: "sunburst"
        size: 1500
        x: 210
        y: -270
        opacity: 0.85
    }
    Picture {
        visible: !stage.isMine
        name: "glow"
        width: 1500
        height: 860
        fillMode: Image.Stretch
        opacity: 0.4
        x: 210
        y: 60
    }
    Loader {
        active: stage.isMine && stage.card !== null
        x: 1168
        y: 452
        sourceComponent: BingoCard {
            scale: 0.92
            transformOrigin: Item.TopLeft
            look: stage.look
            numbers: stage.card.numbers
            marks: stage.card.marks | stage.card.waiting
            title: Texts.get("BINGO_CARD", stage.card.number)
            goal: Texts.get("PRIZE_" + stage.win.prize)
            isWon: true
            moves: false
        }
    }
    Picture {
        name: stage.isMine ? "banner-gold" : "banner-red"
        width: 1060
        height: 240
        x: 430
        y: 22
        Label {
            objectName: "TXT_Win"
            text: Texts.get("PRIZE_" + stage.win.prize)
            size: 116
            raised: true
            color: Theme.cream
            x: 110
            width: parent.width - 220
            height: 208
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Item {  // grows out of its place above the cloth
        id: ball
        readonly property int size: stage.isMine ? 400 : 470
        property real way: 1  // from its ring, 0 to 1
        width: size
        height: size
        x: 764 + (stage.ballAt - 764) * way - size / 2
        y: 142 + ((stage.isMine ? 380 : 262) + size / 2 - 142) * way - size / 2
        Picture {
            name: "lamp-ring"
            size: ball.size
        }
        BingoBall {
            number: stage.win.ball ?? 1
            size: ball.size * 0.694
            anchors.centerIn: parent
        }
        NumberAnimation on scale { from: 0.6; to: 1; duration: 400; easing.type: Easing.OutBack }
        NumberAnimation on way { from: 0; to: 1; duration: 400; easing.type: Easing.OutCubic }
    }
    Repeater {
        model: stage.winners
        Item {
            id: winner
            required property int index
            required property var modelData
            x: (stage.isMine ? 960 : stage.winners.length === 1 ? 1250 : index ? 1430 : 490) - 170
            y: stage.isMine ? 316 : 350
            width: 340
            opacity: 0
            SequentialAnimation on opacity {
                PauseAnimation { duration: 200 }
                NumberAnimation { to: 1; duration: 250 }
            }
            Picture {
                name: "glow"
                size: 520
                x: -90
                y: -110
                opacity: 0.9
            }
            UserAvatar {
                userId: winner.modelData.userId
                userName: winner.modelData.name
                avatarUrl: winner.modelData.picture
                enabled: false
                size: stage.isMine ? 320 : 250
                x: (340 - width) / 2
            }
            Picture {
                name: "crown"
                size: stage.isMine ? 150 : 110
                x: (340 - width) / 2
                y: stage.isMine ? -92 : -70
            }
            Plate {
                y: stage.isMine ? 296 : 234
                width: parent.width
                height: 86
                radius: 30
                lip: 6
                line: 4
                surface: Surface {
                    light: "#2C52A8"
                    dark: "#17326F"
                    rim: Theme.gold
                    edge: Theme.hollow
                }
                Label {
                    text: winner.modelData.name
                    size: 42
                    color: Theme.cream
                    x: 14
                    width: parent.width - 28
                    height: parent.height - 8
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
    }
    Flat {
        id: sum
        x: (1920 - width) / 2
        y: stage.isMine ? 742 : 776
        width: Math.max(prize.width + 90, 560)
        height: 136
        color: Theme.hollow
        line: 6
        borderColor: Theme.gold
        opacity: 0
        SequentialAnimation on opacity {
            PauseAnimation { duration: 450 }
            NumberAnimation { to: 1; duration: 200 }
        }
        Row {
            id: prize
            anchors.centerIn: parent
            spacing: 22
            Picture {
                name: "chips"
                size: 122
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                objectName: "TXT_WinAmount"
                property real counted: stage.isMine ? 0 : 1
                text: (stage.isMine ? "+ " : "") + Texts.amount(Math.round((stage.win.amount ?? 0) * counted))
                size: 92
                raised: true
                color: Theme.chips
                anchors.verticalCenter: parent.verticalCenter
                SequentialAnimation on counted {
                    running: stage.isMine
                    PauseAnimation { duration: 600 }
                    NumberAnimation { from: 0; to: 1; duration: 1000; easing.type: Easing.OutQuad }
                }
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        y: stage.isMine ? 902 : 932
        spacing: 20
        Repeater {
            model: [
                { picture: "chips", text: stage.win.share ? Texts.get("BINGO_MY_SHARE", Texts.amount(stage.win.share)) : "" },
                { picture: "star", text: stage.win.points ? Texts.get("BINGO_POINTS", stage.win.points) : "" },
                { picture: "crown", text: stage.others > 0 ? Texts.get("BINGO_MORE_WINNERS", stage.others) : "" }
            ].filter(extra => extra.text)
            Flat {
                id: extra
                required property var modelData
                width: said.implicitWidth + 132
                height: 92
                color: Qt.alpha(Theme.night, 0.92)
                line: 4
                borderColor: Theme.line
                Picture {
                    name: extra.modelData.picture
                    size: 72
                    x: 18
                    y: 10
                }
                Label {
                    id: said
                    text: extra.modelData.text
                    size: 40
                    color: Theme.cream
                    x: 100
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
    Repeater {
        model: stage.isMine ? 2 : 0
        Picture {
            required property int index
            name: "party"
            size: 270
            mirror: index
            x: index ? 1586 : 64
            y: 790
        }
    }
    Confetti {
        Component.onCompleted: {
            if (stage.isMine)
                burst(70);
        }
    }
}
