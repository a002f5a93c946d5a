import QtQuick
import engine
import shell
import portal

// Chips for the player, in the light of the fair. Collected, they fly to the balance.
Scene {
    readonly property int margin: (height - 1080) / 2  // on screens that are higher

    RewardController { id: reward }

    Showeable {
        controller: reward
        onBack: beside.press()

        PrizeVeil { opacity: 0.55 * reward.backgroundAlpha }
        Control {
            id: beside
            objectName: "BTN_Background"
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                onClicked: beside.press()
            }
        }
        Sunburst {
            lit: reward.isShown
            anchors.centerIn: prize
        }
        Title {
            text: reward.title
            size: Theme.hero
            y: margin + 138
            width: parent.width - 2 * 220
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: reward.description
            visible: text
            size: Theme.action
            strong: false
            raised: true
            y: margin + 250
            width: parent.width - 2 * 220
            horizontalAlignment: Text.AlignHCenter
            anchors.horizontalCenter: parent.horizontalCenter
        }
        PrizePicture {
            id: prize
            name: reward.picture
            x: (parent.width - width) / 2
            y: margin + 322
            emptying: reward.isCollected
        }
        PrizeAmount {
            id: amount
            amount: reward.amount
            isDone: reward.isCollected && reward.amount === 0
            y: margin + 700
            anchors.horizontalCenter: parent.horizontalCenter
        }
        PrimaryButton {
            objectName: "BTN_Collect"
            text: Texts.get("COLLECT")
            size: 48
            enabled: !reward.isCollected
            opacity: enabled ? 1 : 0
            Behavior on opacity { NumberAnimation { duration: 300 } }
            width: Math.max(460, implicitWidth)
            height: 124
            y: margin + 876
            anchors.horizontalCenter: parent.horizontalCenter
        }
        CloseButton {
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: Theme.edge
        }
        FlyingChips {
            flying: reward.isPouring
            from: Qt.point(prize.x + prize.width / 2, prize.y + prize.height / 2)
        }
    }
}
