import QtQuick
import engine
import shell
import tables
import buraco

// The board with our melds, or the rivals'; beside it the deck, the dead hands and the pile; my hand below.
Scene {
    BuracoController {
        id: controller
        onGained: gain.rise(controller.gain)
    }
    MatchFrame {
        id: frame
        controller: controller
        potX: 1420
        potY: 178
        noticeX: 932  // right of what I say
        noticeY: 706

        Pressable {  // tells what is special about the mode
            id: about
            objectName: "BTN_Mode"
            visible: controller.hasTable && controller.modeRules
            x: facts.x - 8
            y: facts.y - 8
            width: mode.width + 64
            height: mode.height + 16
            Icon {
                name: "info"
                size: 40
                color: Theme.mist
                x: parent.width - width
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Column {
            id: facts
            visible: controller.hasTable
            x: 30 - frame.side
            y: 166 - (frame.height - 1080) / 2  // below the table's name, however high the window is
            width: 205
            Label {
                id: mode
                text: Texts.get(controller.mode)
                size: Theme.least
                strong: false
                color: Theme.mist
                width: Math.min(implicitWidth, parent.width)
            }
            Label {
                text: controller.goal ? Texts.amount(controller.goal) : Texts.get("EXPRESS")
                size: Theme.least
                strong: false
                color: Theme.mist
                width: parent.width
            }
            Row {
                spacing: 6
                Picture {
                    name: "chip-gold"
                    size: 30
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(controller.bet)
                    size: Theme.least
                    strong: false
                    color: Theme.mist
                }
            }
        }
        Item {
            visible: controller.isWaiting && controller.modeRules
            x: 340
            y: 908
            width: 1200
            height: 160
            Words {
                text: Texts.get(controller.modeRules)
                size: 32
                color: Theme.cream
                height: parent.height
                verticalAlignment: Text.AlignVCenter
                fontSizeMode: Text.Fit
            }
        }
        Item {
            visible: controller.hasTable
            Control {
                objectName: "BTN_Cloth"
                x: 300
                y: 262
                width: 900
                height: 446
                readonly property color side: controller.showsOurs ? "#8DC1FF" : "#FF9DA8"
                Flat {
                    anchors.fill: parent
                    radius: 34
                    color: Qt.alpha(Theme.dark, 0.16)
                    line: 3
                    borderColor: Qt.alpha(parent.side, 0.55)
                }
                Label {
                    visible: !controller.isWatching
                    text: Texts.get(controller.showsOurs ? "TEAM_US" : "TEAM_THEM")
                    size: 30
                    color: parent.side
                    x: 34
                    y: -42
                }
                MouseArea {
                    property real from: 0
                    anchors.fill: parent
                    onPressed: mouse => from = mouse.x
                    onReleased: mouse => {
                        if (Math.abs(mouse.x - from) > 120)
                            controller.swipe(mouse.x > from);
                        else
                            controller.tapBoard(Qt.point(parent.x + mouse.x, parent.y + mouse.y));
                    }
                }
            }
            DrawPile {
                count: controller.deck
                cardWidth: 112
                calls: controller.mayDraw && count > 0
                x: 1262
                y: 272
                Control {
                    objectName: "BTN_Deck"
                    anchors.fill: parent
                    MouseArea {
                        anchors.fill: parent
                        enabled: controller.mayDraw
                        cursorShape: Qt.PointingHandCursor
                        onClicked: parent.press()
                    }
                }
            }
            Repeater {
                model: controller.deadHands
                Item {
                    required property int index
                    x: 1404
                    y: 264 + index * 104
                    width: 150
                    height: 106
                    PlayingCard {
                        faceUp: false
                        plain: true
                        width: 96
                        rotation: 90
                        anchors.centerIn: parent
                    }
                    Label {
                        text: "11"
                        size: 40
                        raised: true
                        color: Theme.cream
                        anchors.centerIn: parent
                    }
                }
            }
            Picture {
                visible: controller.mayTakePile
                name: "glow"
                size: 300
                x: 1168
                y: 454
            }
            Control {
                objectName: "BTN_Pile"
                x: 1254
                y: 516
                width: 128
                height: 176
                Flat {
                    anchors.fill: parent
                    radius: 20
                    color: Qt.alpha(Theme.dark, 0.2)
                    line: 3
                    borderColor: Qt.alpha(Theme.cream, 0.3)
                }
                MouseArea {
                    anchors.fill: parent
                    onClicked: parent.press()
                }
            }
        }
        PieceLayer {
            visible: controller.hasTable
            pieces: controller.cards
            delegate: CardPiece { easing: Easing.OutQuart }
        }
        Repeater {
            model: 18  // melds: no side has more
            Picture {
                id: sash
                required property int index
                readonly property var of: controller.baskets[index] ?? {}
                readonly property string kind: of.name ?? ""
                onKindChanged: {
                    if (kind)
                        unrolls.restart();
                }
                visible: controller.hasTable && kind
                name: of.color ? "sash-" + of.color : ""
                width: (of.width ?? 0) + 24
                height: 54
                x: (of.x ?? 0) - 12
                y: (of.y ?? 0) - 60
                fillMode: Image.Stretch
                transform: Scale {
                    id: roll
                    origin.x: sash.width / 2
                }
                NumberAnimation {
                    id: unrolls
                    target: roll
                    property: "xScale"
                    from: 0
                    to: 1
                    duration: 300
                    easing.type: Easing.OutQuart
                }
                Label {
                    text: sash.of.name ? Texts.get(sash.of.name) + " " + Texts.amount(sash.of.points) : ""
                    size: 28
                    raised: true
                    color: Theme.cream
                    width: parent.width
                    height: 46
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
        Flat {
            visible: controller.hasTable && controller.isClosed && controller.pile > 0
            width: Math.max(height, number.implicitWidth + 28)
            height: 52
            color: Theme.night
            line: 3
            borderColor: Theme.cream
            x: 1318 - width / 2
            y: 660
            Label {
                id: number
                text: controller.pile
                size: 32
                color: Theme.cream
                anchors.centerIn: parent
            }
        }
        Picture {
            visible: controller.hasTable && controller.hasNews
            name: "glow"
            size: 220
            anchors.centerIn: arrow
        }
        IconButton {
            id: arrow
            objectName: "BTN_Boards"
            visible: controller.hasTable
            icon: controller.showsOurs ? "caret-right" : "caret-left"
            x: 1152
            y: 440
        }
        Label {
            id: gain

            function rise(of: var) {
                text = (of.points < 0 ? "− " : "+ ") + Texts.amount(Math.abs(of.points));
                rising.fromX = of.x - width / 2;
                rising.fromY = of.y - height / 2;
                rising.toX = (of.ours ? 460 : 1490) - width / 2;
                rising.restart();
            }

            size: 64
            raised: true
            color: Theme.chips
            scale: 0
            SequentialAnimation {
                id: rising
                property real fromX: 0
                property real fromY: 0
                property real toX: 0
                PropertyAction { target: gain; property: "x"; value: rising.fromX }
                PropertyAction { target: gain; property: "y"; value: rising.fromY }
                NumberAnimation { target: gain; property: "scale"; from: 0; to: 1; duration: 300; easing.type: Easing.OutQuart }
                ParallelAnimation {
                    NumberAnimation { target: gain; property: "x"; to: rising.toX; duration: 300; easing.type: Easing.OutQuart }
                    NumberAnimation { target: gain; property: "y"; to: 60; duration: 300; easing.type: Easing.OutQuart }
                }
                NumberAnimation { target: gain; property: "scale"; to: 0; duration: 300; easing.type: Easing.OutQuart }
            }
        }

        overlays: Control {  // above the seats; a touch closes it and still does what it was meant for
            id: told
            objectName: "BTN_CloseMode"
            visible: controller.tellsMode
            anchors.fill: parent
            PointHandler {
                onActiveChanged: {
                    const isButton = about.contains(about.mapFromItem(null, point.scenePosition));
                    if (active && !isButton)
                        told.press();
                }
            }
            KeyFence {
                closed: told.visible
                onBack: told.press()
            }
            Panel {
                paper: false
                width: 760
                height: rules.height + 70
                x: 270
                y: 156
                MouseArea { anchors.fill: parent }
                Label {
                    id: rules
                    text: Texts.get(controller.modeRules)
                    size: 34
                    strong: false
                    wrapMode: Text.WordWrap
                    x: 36
                    y: 30
                    width: parent.width - 72
                }
            }
        }
        tools: IconButton {
            objectName: "BTN_Sort"
            visible: controller.hasTable
            icon: controller.sortsByRankNext ? "sort-ascending" : "cards"
        }
        actions: [
            GameButton {
                objectName: "BTN_Lay"
                rank: controller.mayLay ? "primary" : "secondary"
                visible: controller.hasTable
                text: Texts.get("BURACO_LAY")
                enabled: controller.mayLay
                width: 304
            },
            GameButton {
                objectName: "BTN_Discard"
                rank: controller.mayThrow && !controller.mayLay && !controller.hasToLay ? "primary" : "secondary"
                visible: controller.hasTable
                text: Texts.get("BURACO_DISCARD")
                enabled: controller.hasChosen
                width: 304
            }
        ]
    }
}
