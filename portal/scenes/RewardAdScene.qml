import QtQuick
import engine
import shell
import portal

// Asks guests to keep what they have won, and thanks them with chips.
Scene {
    id: scene
    RewardAdController { id: offer }

    function withChips(way: string, chips: double): string {
        return chips > 0 ? way + "  +" + Texts.amount(chips) : way
    }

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
                anchors.verticalCenter: parent.verticalCenter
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
                text: scene.withChips(Texts.get("GUEST_OFFER_EMAIL"), offer.emailChips)
                icon: "envelope-simple"
                width: parent.width
                height: 112
            }
            ChoiceButton {
                objectName: "BTN_ConnectFacebook"
                visible: offer.hasFacebook
                text: scene.withChips(Texts.get("GUEST_OFFER_FACEBOOK"), offer.facebookChips)
                icon: "facebook-logo"
                width: parent.width
            }
            ChoiceButton {
                objectName: "BTN_ConnectGoogle"
                visible: offer.hasGoogle
                text: scene.withChips(Texts.get("GUEST_OFFER_GOOGLE"), offer.googleChips)
                icon: "google-logo"
                width: parent.width
            }
        }
    }
}
