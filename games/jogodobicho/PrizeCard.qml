import QtQuick
import engine
import shell
import jogodobicho

// What the match has won for me; the jackpot comes after it.
Item {
    id: card

    required property BichoController controller
    required property bool isBelowChat  // which the back key means first
    readonly property bool isJackpot: controller.wonJackpot > 0
    readonly property real amount: isJackpot ? controller.wonJackpot : controller.prize

    visible: amount > 0
    anchors.fill: parent
    KeyFence {
        anchors.fill: parent
        closed: card.visible && !card.isBelowChat
        onBack: button.press()

        Pressable {
            id: button
            objectName: card.isJackpot ? "BTN_CloseJackpot" : "BTN_ClosePrize"
            width: 760
            height: 420
            anchors.centerIn: parent
            scale: card.visible ? 1 : 0.5
            Behavior on scale {
                NumberAnimation {
                    duration: 500
                    easing.type: Easing.OutBack
                }
            }
            Picture {
                name: "rays"
                size: 900
                anchors.centerIn: parent
                opacity: 0.5
            }
            Plate {
                anchors.fill: parent
                radius: Theme.panelRadius
                line: 8
                lip: 10
                surface: Surface {
                    light: card.isJackpot ? "#D9304F" : "#2FA36F"
                    dark: card.isJackpot ? "#7A1736" : "#146B47"
                    rim: Theme.gold
                    edge: Theme.hollow
                }
            }
            Title {
                text: Texts.get(card.isJackpot ? "BICHO_JACKPOT_WON" : "BICHO_YOU_WON")
                x: 20
                y: 50
                width: parent.width - 40
            }
            Picture {
                name: card.isJackpot ? "trophy" : "chips"
                size: 130
                y: 130
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: "+" + Texts.amount(card.amount)
                size: Theme.hero
                raised: true
                color: Theme.chips
                y: 280
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
