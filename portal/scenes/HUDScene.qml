import QtQuick
import engine
import shell
import portal

// The top bar. It lies over the lobby and every game.
Scene {
    id: scene

    level: Levels.bar

    HUDView {
        id: hud
        onBalanceRose: chipBurst.burst(18)
        onChipsFlewOff: chipBurst.burst(18)
    }
    HUDSlotsView { id: slots }
    FreeChipsButtonComponent { id: freeChips }
    RewardedVideoOpenerComponent { id: videos }
    OfferButtonComponent { id: offer }
    HUDController {}

    function isIn(...layouts): bool {
        return layouts.includes(hud.layout);
    }
    readonly property bool isHome: hud.layout === HUDView.HOME && !hud.hasHome
    readonly property bool hasFriends: hud.hasFriends && !isIn(HUDView.SLOTS, HUDView.VIDEOBINGO)
    readonly property string friendNews: hasFriends && hud.friendNews > 0 ? hud.friendNews : ""

    Rectangle {  // while an offer is open
        width: parent.width
        height: parent.height
        color: Theme.dark
        opacity: offer.isOpen ? 0.5 : 0
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: Theme.panelIn }
        }
    }
    Item {
        id: bar

        readonly property int away: -ground.height - 8  // with its shadow
        readonly property int margin: 28

        width: parent.width
        height: 122
        y: hud.isOpened ? 0 : away
        opacity: hud.isOpened
        visible: y > away
        Behavior on y {
            NumberAnimation {
                duration: Theme.topBarIn
                easing.type: Easing.OutCubic
            }
        }
        Behavior on opacity {
            NumberAnimation { duration: Theme.topBarIn }
        }

        BarGround {
            id: ground
            violet: hud.isViolet
            MouseArea { anchors.fill: parent }  // what lies below takes no touch through the bar
        }

        Item {
            id: room
            x: Fit.left + bar.margin
            width: bar.width - x - Fit.right - bar.margin - (hud.isChatOpen ? 460 : 0)
            height: parent.height
            Behavior on width {
                NumberAnimation { duration: 125 }
            }

            // What can be narrower gives way when there is much to show: all of it from its ideal to its least width.
            readonly property var flexible: [profile, chips, jackpot, gift, login].filter(item => item.visible)
            readonly property int places: flexible.length + home.visible
            readonly property int toolCount: Array.from(tools.children).filter(tool => tool.visible).length
            readonly property int leastGap: 10
            readonly property real fixed: (toolCount + home.visible) * Theme.control
                + offerButton.visible * (offerButton.width - Theme.control)
            readonly property real least: flexible.reduce((sum, item) => sum + item.least, fixed)
                + (places + toolCount - 1) * leastGap
            readonly property real ideal: flexible.reduce((sum, item) => sum + item.ideal, fixed)
                + places * left.idealGap + (toolCount - 1) * tools.idealGap
            readonly property real looseness: Math.max(0, Math.min(1, (width - least) / (ideal - least)))

            function between(least: real, ideal: real): real {
                return least + looseness * (ideal - least);
            }

            Row {
                id: left
                readonly property int idealGap: Theme.gap
                height: parent.height
                spacing: room.between(room.leastGap, idealGap)

                IconButton {
                    id: home
                    objectName: "BTN_HOME"
                    visible: hud.hasHome
                    icon: "house"
                    anchors.verticalCenter: parent.verticalCenter
                }
                HUDProfile {
                    id: profile
                    readonly property real ideal: implicitWidth
                    readonly property real least: leastWidth
                    objectName: "BTN_PROFILE"
                    hud: hud
                    width: room.between(least, ideal)
                    anchors.verticalCenter: parent.verticalCenter
                }
                ChipBalance {
                    id: chips
                    readonly property real ideal: implicitWidth
                    readonly property real least: 260
                    objectName: "BTN_BUY"
                    text: Texts.amount(hud.chips)
                    width: room.between(least, ideal)
                    anchors.verticalCenter: parent.verticalCenter
                    ChipBurst {
                        id: chipBurst
                        x: 36
                        y: parent.height
                        direction: 180  // there is no room above the bar
                        spread: 60
                        speed: 380
                        gravity: 1100
                        variety: 0.7
                    }
                }
                HUDJackpot {
                    id: jackpot
                    readonly property real ideal: implicitWidth
                    readonly property real least: 320
                    objectName: "BTN_SLOTS_JACKPOT"
                    visible: slots.hasJackpot && scene.isIn(HUDView.SLOTS)
                    slots: slots
                    width: room.between(least, ideal)
                    anchors.verticalCenter: parent.verticalCenter
                }
                SecondaryButton {
                    id: gift
                    readonly property real ideal: hud.isChatOpen ? Theme.control : implicitWidth
                    readonly property real least: hud.isChatOpen ? Theme.control : 200
                    objectName: "BTN_FREECHIPS"
                    visible: freeChips.isReady && scene.isIn(HUDView.HOME, HUDView.PORTINGGAME)
                    text: hud.isChatOpen ? "" : Texts.get("HOURLY_BONUS")
                    picture: "gift"
                    size: 34
                    height: Theme.control
                    width: room.between(least, ideal)
                    anchors.verticalCenter: parent.verticalCenter
                }
                QuietButton {
                    id: login
                    readonly property real ideal: 290
                    readonly property real least: 220
                    objectName: "BTN_LOGIN"
                    visible: hud.hasLogin && !hud.isChatOpen && (Fit.aspect >= 1.7 || Fit.aspect <= 1.5)
                    text: hud.loginReward > 0 ? Texts.get("HUD_SIGN_UP_REWARD", Texts.amount(hud.loginReward))
                                              : Texts.get("HUD_SIGN_UP")
                    size: 34
                    height: Theme.control
                    width: room.between(least, ideal)
                    anchors.verticalCenter: parent.verticalCenter
                }
            }

            Row {
                id: tools
                readonly property int idealGap: 18
                anchors.right: parent.right
                height: parent.height
                spacing: room.between(room.leastGap, idealGap)

                OfferButton {
                    id: offerButton
                    objectName: "BTN_OFFER"
                    visible: offer.isOffered && scene.isHome
                    offer: offer
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_MINIGAMES_MINISPIN"
                    visible: scene.isIn(HUDView.HOME, HUDView.PORTINGGAME, HUDView.PORTINGGAMETABLE)
                    picture: "slots"
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_MINIGAMES_MINIPOKER"
                    visible: scene.isHome || scene.isIn(HUDView.PORTINGGAME, HUDView.PORTINGGAMETABLE)
                    picture: "jokerpoker"
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_VIDEOADS"
                    visible: videos.isOffered && scene.isHome
                    picture: "television"
                    badge: videos.availableAds
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_FRIENDS"
                    visible: scene.hasFriends
                    picture: "friends"
                    badge: scene.friendNews
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_INBOX"
                    visible: scene.isIn(HUDView.HOME, HUDView.BAZAAR, HUDView.PORTINGGAME)
                    picture: "letter"
                    badge: hud.unreadMessages > 0 ? "+" + hud.unreadMessages : ""
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_CHAT"
                    visible: hud.hasChat && !hud.isChatOpen  // the chat has a handle of its own there
                    icon: "chat-circle-dots"
                    badge: !hud.unreadChat ? "" : hud.unreadChat < 99 ? hud.unreadChat : "+99"
                    anchors.verticalCenter: parent.verticalCenter
                }
                IconButton {
                    objectName: "BTN_SETTINGS"
                    icon: "gear"
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
        MouseArea {  // one button at a time
            anchors.fill: parent
            visible: !hud.isTouchable
            onVisibleChanged: if (visible) forceActiveFocus()
        }
    }

    // At a table the bar goes away but for this tab, with which the player draws it out for a while.
    HUDHandle {
        hud: hud
        badge: scene.friendNews
        x: Fit.left + 132
        y: Math.max(0, bar.y + bar.height)
    }
    HUDSlots {
        id: sideButtons
        objectName: "SlotsButtons"
        hud: hud
        slots: slots
        active: hud.layout === HUDView.SLOTS && slots.hasSideButtons
        x: Fit.left + bar.margin
        y: 200
        onLoaded: entry.animate()
        MoveElementAnimation {
            id: entry
            reversePlay: true
            moveFinalPos: Qt.point(-sideButtons.width, sideButtons.y)
            onAnimationEnded: sideButtons.x = Qt.binding(() => Fit.left + bar.margin)  // a phone may be turned round
        }
    }
    Loader {
        active: hud.hasOpenMinigame
        anchors.right: parent.right
        anchors.rightMargin: Fit.right + bar.margin
        y: bar.height + Theme.gap
        sourceComponent: IconButton {
            objectName: "BTN_HIDE_MINIGAMES"
            icon: "caret-up"
            lineIcon: true
        }
    }
}
