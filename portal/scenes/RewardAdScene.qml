import QtQuick
import engine
import shell
import portal

// Asks guests to keep what they have won, and thanks them with chips.
Scene {
    RewardAdController { id: offer }

    WideFrame {
        controller: offer
        paper: true
        title: Texts.get("GUEST_OFFER_TITLE")
        closeName: "BTN_ClosePopup"
        panelWidth: 1240
        panelHeight: 820

        Item {
            id: prize
            width: 440
            height: parent.height
            x: Theme.edge
            Sunburst {
                size: 620
                lit: offer.isShown
                anchors.centerIn: gift
            }
            PrizePicture {
                id: gift
                name: "chips"
                size: 260
                width: parent.width
                height: 300
                y: 110
            }
            PrizeAmount {
                visible: offer.amount > 0
                amount: offer.amount
                size: Theme.title
                y: 440
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
        Column {
            x: prize.x + prize.width + Theme.tileGap
            width: parent.width - x - Theme.edge
            anchors.verticalCenter: parent.verticalCenter
            spacing: Theme.gap

            Label {
                text: Texts.get("GUEST_OFFER_DESCRIPTION")
                size: 38
                strong: false
                width: parent.width
                wrapMode: Text.WordWrap
                bottomPadding: Theme.inside
            }
            PrimaryButton {
                objectName: "BTN_ConnectEmail"
                visible: offer.hasEmail
                text: Texts.get("GUEST_OFFER_EMAIL")
                icon: "envelope-simple"
                width: parent.width
                height: 112
            }
            ChoiceButton {
                objectName: "BTN_ConnectFacebook"
                visible: offer.hasFacebook
                text: Texts.get("GUEST_OFFER_FACEBOOK")
                icon: "facebook-logo"
                width: parent.width
            }
            ChoiceButton {
                objectName: "BTN_ConnectGoogle"
                visible: offer.hasGoogle
                text: Texts.get("GUEST_OFFER_GOOGLE")
                icon: "google-logo"
                width: parent.width
            }
        }
    }
}
