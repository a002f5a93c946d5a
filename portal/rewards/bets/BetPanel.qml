import QtQuick
import engine
import shell
import portal

// The bar under a slot game that runs as a web page: bet, win and spin; during free spins only what they bring.
Item {
    id: panel

    readonly property int fade: 750

    width: parent ? parent.width : 1920
    height: 156
    anchors.bottom: parent ? parent.bottom : undefined
    visible: bets.isShown

    BetPanelController { id: bets }

    BarGround {
        atBottom: true
        height: parent.height
    }
    Item {
        anchors.fill: parent
        enabled: bets.isTouchable && bets.actionsEnabled && !bets.isFree
        opacity: bets.isFree ? 0 : 1
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: panel.fade } }

        Row {
            x: Theme.edge
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.gap
            IconButton {
                objectName: "BTN_Info"
                icon: "info"
            }
            BetToggle {
                objectName: "BTN_Turbo"
                icon: "lightning"
                text: Texts.get("BET_TURBO")
                on: bets.isTurbo
                enabled: bets.hasTurbo
            }
        }
        Row {
            x: 480
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.inside
            IconButton {
                objectName: "BTN_Decrease"
                icon: "minus"
                lineIcon: true
            }
            BetValue {
                label: Texts.get("BET_BET")
                text: bets.bet
                width: 280
                BetLeap {
                    radius: Theme.buttonRadius
                    leaps: bets.leaps
                }
            }
            IconButton {
                objectName: "BTN_Increase"
                icon: "plus"
                lineIcon: true
            }
        }
        BetValue {
            label: Texts.get("BET_WIN")
            text: bets.win
            lit: true
            x: 1032
            width: 300
            anchors.verticalCenter: parent.verticalCenter
        }
        Row {
            anchors.right: parent.right
            anchors.rightMargin: Theme.edge
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.gap
            BetToggle {
                objectName: "BTN_Auto"
                icon: "arrows-clockwise"
                text: Texts.get("BET_AUTO")
                on: bets.isAuto
                onlyOn: true
            }
            GameButton {
                objectName: "BTN_Spin"
                visible: !bets.isAuto
                rank: bets.canPay ? "primary" : "secondary"
                text: Texts.get("BET_SPIN")
                width: 300
                height: 112
            }
            SecondaryButton {
                objectName: "BTN_Stop"
                visible: bets.isAuto
                text: Texts.get("BET_STOP")
                width: 300
                height: 112
            }
        }
    }
    Item {
        anchors.fill: parent
        enabled: bets.isTouchable && bets.actionsEnabled && bets.isFree
        opacity: bets.isFree ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: panel.fade } }

        Row {
            x: Theme.edge
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.gap
            BetValue {
                label: Texts.get("BET_FREE_SPINS")
                text: bets.freeTries
                width: 300
            }
            BetValue {
                label: Texts.get("BET_BET")
                text: bets.freeBet
                width: 300
            }
            BetValue {
                label: Texts.get("BET_WIN")
                text: bets.freeWin
                lit: true
                width: 340
            }
            BetValue {
                label: Texts.get("BET_TOTAL_WIN")
                text: bets.freeTotalWin
                lit: true
                width: 380
            }
        }
        PrimaryButton {
            objectName: "BTN_FreeSpin"
            text: Texts.get("BET_SPIN")
            width: 300
            height: 112
            anchors.right: parent.right
            anchors.rightMargin: Theme.edge
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
