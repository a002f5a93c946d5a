import QtQuick
import shell

// Asks, on paper, beside the ace that it is about. Gold is what costs nothing, since insurance doesn't pay in the long
// run.
Panel {
    id: card

    property string price

    title: Texts.get("BLACKJACK_INSURANCE")
    width: 752
    height: chrome + 360
    onVisibleChanged: {
        if (visible)
            comes.restart();
    }
    NumberAnimation {
        id: comes
        target: card
        property: "scale"
        from: 0.6
        to: 1
        duration: Theme.panelIn
        easing.type: Easing.OutBack
    }

    Picture {
        name: "shield"
        size: 150
        x: 44
        y: 34
    }
    Label {
        text: Texts.get("BLACKJACK_INSURANCE_TEXT")
        strong: false
        size: 34
        x: 214
        y: 30
        width: parent.width - 268
        height: 160
        wrapMode: Text.WordWrap
        lineHeight: 1.08
        verticalAlignment: Text.AlignVCenter
    }
    Row {
        x: 44
        y: 216
        spacing: 24
        QuietButton {
            objectName: "BTN_Insure"
            text: Texts.get("BLACKJACK_INSURE", card.price)
            picture: "chip-gold"
            width: 370
            height: 112
        }
        PrimaryButton {
            objectName: "BTN_NotInsure"
            text: Texts.get("BLACKJACK_NOT_INSURE")
            width: 270
            height: 112
        }
    }
}
