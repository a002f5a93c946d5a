import QtQuick
import shell
import economy

// The gift that comes back every hour. While it is on its way the button is off and counts down.
GiftRow {
    id: gift

    required property PaymentsController shop

    picture: "gift"
    title: Texts.get("SHOP_FREE_CHIPS")
    hint: shop.isCollecting ? Texts.get("WAITING") : shop.giftTime || Texts.get("COLLECT_NOW")
    hintColor: isReady ? Theme.turn : Theme.mist
    buttonName: "BTN_CollectHourlyBonus"
    buttonText: shop.giftButton || Texts.get("COLLECT")
    isReady: !shop.giftTime && !shop.isCollecting

    Row {
        x: 800
        anchors.verticalCenter: parent.verticalCenter
        spacing: 14
        Picture {
            name: "chip-gold"
            size: 84
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: Texts.amount(gift.shop.gift)
            size: 64
            raised: true
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
