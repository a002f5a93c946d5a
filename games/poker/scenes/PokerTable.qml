import QtQuick
import engine
import shell
import tables
import poker

// Five shared cards and the pots in the middle, bets before each seat, my two cards large below.
Scene {
    PokerController { id: controller }
    AvatarOptionsController { id: options }
    Connections {
        target: controller
        function onTold(text: string) {
            banner.showMessage(text, true);
        }
        function onPaid(pot: int, seat: int) {
            const at = frame.places[seat];
            const from = pots.mapToItem(flights, (pots.width / Math.max(1, controller.pots.length)) * (pot + 0.5), 32);
            flights.itemAt(seat).fly(from, Qt.point(at.x + 125, at.y + 190));
        }
    }
    TableFrame {
        id: frame
        controller: controller
        town: ["backdrop", "backdrop-montecarlo", "backdrop-singapore", "backdrop-vegas"][controller.room]
        cloth: ["blue", "teal", "violet", "royal"][controller.room]
        isOpen: true
        noticeY: 616

        Repeater {
            model: controller.isWaiting ? 0 : 5
            Flat {
                required property int index
                x: 577 + 156 * index
                y: 405
                width: 142
                height: 202
                radius: 14
                color: Qt.alpha(Theme.dark, 0.16)
                line: 3
                borderColor: Qt.alpha("white", 0.2)
            }
        }
        Row {
            id: pots
            scale: Math.min(1, 640 / width)  // between the bets of the upper seats
            spacing: 20
            y: 326
            anchors.horizontalCenter: parent.horizontalCenter
            Repeater {
                model: controller.pots.length
                PokerPot {
                    required property int index
                    chips: controller.pots[index] ?? 0
                    still: controller.isStill
                    isShort: controller.pots.length > 3
                }
            }
        }
        Repeater {
            model: controller.bets.length
            ChipBet {
                required property int index
                readonly property point spot: [Qt.point(630, 766), Qt.point(424, 590), Qt.point(524, 350), Qt.point(1396, 350), Qt.point(1496, 590)][index] ?? Qt.point(960, 700)
                readonly property point seat: frame.places[index] ?? spot
                lying: controller.bets[index]
                still: controller.isStill
                unit: Math.max(1, Math.floor(controller.bigBlind / 4))
                home: Qt.point(seat.x + 125 - x, seat.y + 74 - y)
                pot: Qt.point(960 - x, 390 - y)
                x: spot.x
                y: spot.y
            }
        }
        PieceLayer { pieces: controller.cards }
        Repeater {
            id: flights
            model: controller.seats.length
            ChipFlight { duration: 300 }
        }
        Pill {
            visible: controller.winningHand
            text: controller.winningHand ? Texts.get(controller.winningHand) : ""
            anchors.horizontalCenter: parent.horizontalCenter
            y: 612
        }
        DialogMessage {
            id: banner
            scale: Math.min(1, 1340 / width)  // between the faces, also if all share a pot
            anchors.horizontalCenter: parent.horizontalCenter
            y: 688
        }
        HandStrength {
            visible: controller.handName
            name: controller.handName
            strength: controller.strength
            x: 342
            y: 888
        }
        Flat {
            visible: !controller.isWatching && !controller.isWaiting && controller.view !== "away"
            width: resting.width + 44
            height: 92
            color: Qt.alpha(Theme.dark, 0.5)
            line: 0
            x: 1196
            y: 960
            Row {
                id: resting
                spacing: 18
                x: 14
                anchors.verticalCenter: parent.verticalCenter
                Toggle {
                    objectName: "TGL_SitOut"
                    on: controller.sitsOut || controller.rests
                }
                Label {
                    text: Texts.get("POKER_SIT_OUT")
                    size: 32
                    width: Math.min(implicitWidth, 190)
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }

        actions: [
            // Each has its place, whatever else there is: checking where calling is, and gold is the boldest of them. Nobody is
            // led to call with all they have.
            Item {
                visible: controller.view === "turn"
                width: 304
                height: 3 * raise.height + 44
                GameButton {
                    id: raise
                    objectName: "BTN_Raise"
                    rank: "primary"
                    visible: controller.mayRaise
                    text: Texts.get(controller.isRaiseAllIn ? "POKER_ALL_IN" : controller.isBet ? "POKER_BET" : "POKER_RAISE")
                    width: 304
                }
                GameButton {
                    objectName: "BTN_Call"
                    rank: controller.mayRaise || controller.isCallAllIn ? "secondary" : "primary"
                    visible: controller.mayCall
                    text: Texts.get(controller.isCallAllIn ? "POKER_ALL_IN" : "POKER_CALL") + " " + Texts.shortAmount(controller.price)
                    width: 304
                    y: raise.height + 22
                }
                GameButton {
                    objectName: "BTN_Fold"
                    rank: !controller.mayCheck ? "quiet" : controller.mayRaise ? "secondary" : "primary"
                    text: Texts.get(controller.mayCheck ? "POKER_CHECK" : "POKER_FOLD")
                    width: 304
                    y: (controller.mayCheck ? 1 : 2) * (raise.height + 22)
                }
            },
            // Each where a like button comes: a press that is late by a moment folds no hand.
            AheadButton {
                objectName: "BTN_AheadAny"
                visible: controller.view === "ahead" && controller.price > 0
                text: Texts.get("POKER_CALL_ANY")
                on: controller.ahead === 3
            },
            AheadButton {
                objectName: "BTN_AheadCall"
                visible: controller.view === "ahead" && controller.price > 0
                text: Texts.get("POKER_CALL") + " " + Texts.shortAmount(controller.price)
                on: controller.ahead === 2
            },
            AheadButton {
                objectName: "BTN_AheadFold"
                visible: controller.view === "ahead"
                text: Texts.get("POKER_CHECK_FOLD")
                on: controller.ahead === 1
            },
            CountRing {
                visible: controller.view === "show"
                running: visible
                seconds: 3
                width: 110
                anchors.horizontalCenter: parent?.horizontalCenter
            },
            PrimaryButton {
                objectName: "BTN_ShowHand"
                visible: controller.view === "show"
                text: Texts.get("POKER_SHOW")
                width: 304
            },
            QuietButton {
                objectName: "BTN_HideHand"
                visible: controller.view === "show"
                text: Texts.get("POKER_HIDE")
                width: 304
            },
            Flat {  // the town behind it may be pale
                visible: controller.view === "wait" || controller.view === "away"
                width: 304
                height: pause.height + 32
                radius: 34
                color: Qt.alpha(Theme.dark, 0.5)
                line: 0
                Label {
                    id: pause
                    text: Texts.get(controller.view === "away" ? "POK_ABSENT" : "POKER_NEXT_HAND")
                    size: 32
                    strong: false
                    wrapMode: Text.WordWrap
                    horizontalAlignment: Text.AlignHCenter
                    width: parent.width - 32
                    anchors.centerIn: parent
                }
            },
            PrimaryButton {
                objectName: "BTN_ComeBack"
                visible: controller.view === "away"
                text: Texts.get("POK_COME_BACK")
                width: 304
            }
        ]
        overlays: [
            Label {
                visible: controller.bigBlind > 0
                text: Texts.get(controller.roomName) + "\n" + Texts.shortAmount(controller.bigBlind / 2) + " / " + Texts.shortAmount(controller.bigBlind)
                size: Theme.least
                strong: false
                color: Theme.mist
                x: 30
                y: 164
            },
            Row {  // left of the sound
                anchors.right: parent?.right
                anchors.rightMargin: 142
                y: 134
                spacing: 18
                IconButton {
                    objectName: "BTN_Help"
                    icon: "question"
                }
                IconButton {
                    objectName: "BTN_Rules"
                    icon: "book-open"
                }
            },
            RaisePanel {
                controller: controller
                visible: controller.isRaising
            },
            SidePanel { controller: controller },
            CloseArea {  // what can be done with somebody whose face was touched
                objectName: "BTN_CloseMenu"
                anchors.fill: parent
                visible: options.isShown
                Item {
                    width: 1920
                    height: 1080
                    anchors.centerIn: parent
                    AvatarMenu {
                        readonly property point seat: frame.places[controller.seats.findIndex(seat => seat.id === options.player.id)] ?? Qt.point(30, 330)
                        controller: options
                        isLeft: seat.x > 960
                        x: isLeft ? seat.x - width + 10 : seat.x + 240
                        y: Math.max(24, seat.y - 82)
                        tailY: seat.y + 74 - y
                    }
                }
            }
        ]
    }
}
