import QtQuick
import shell
import economy

// The gift that comes back every hour. While it is on its way the button is off and counts down.
Plate {
    id: gift

    required property PaymentsController shop
    readonly property bool isReady: !shop.giftTime && !shop.isCollecting

    width: 1740
    height: 152
    radius: 40
    line: 3
    surface: Surface {
        light: "#1B3A80"
        dark: "#10265A"
        rim: Theme.line
    }

    Picture {
        name: "glow"
        size: 230
        x: -10
        y: -42
        opacity: 0.7
    }
    Picture {
        name: "gift"
        size: 132
        x: 40
        y: 4
    }
    Label {
        text: Texts.get("SHOP_FREE_CHIPS")
        size: 44
        raised: true
        x: 204
        y: 22
        width: 520
    }
    Label {
        text: gift.shop.isCollecting ? Texts.get("WAITING") : gift.shop.giftTime || Texts.get("COLLECT_NOW")
        size: 32
        strong: false
        color: gift.isReady ? Theme.turn : Theme.mist
        x: 204
        y: 82
        width: 520
    }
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
    PrimaryButton {
        objectName: "BTN_CollectHourlyBonus"
        text: Texts.get("COLLECT")
        enabled: gift.isReady
        size: 44
        width: 400
        height: 108
        x: parent.width - width - 28
        anchors.verticalCenter: parent.verticalCenter
    }
}
