import QtQuick
import shell

// What a small game has brought, one after another. A gift waits until it is given, below the reels that brought it.
Item {
    id: view

    property var prize: ({})  // kind, amount, isPlay (chips that count only in this game), name; or empty
    readonly property bool isShown: prize.kind !== undefined
    property var said: ({})  // it leaves with what it said last
    readonly property bool isGift: said.kind === "gift"
    onPrizeChanged: {
        if (prize.kind !== undefined)
            said = prize;
    }

    y: isGift ? 494 : 250
    width: isGift ? 620 : 560
    height: isGift ? 276 : said.isPlay ? 360 : 300
    scale: isShown ? 1 : 0.6
    opacity: isShown ? 1 : 0
    visible: opacity > 0
    Behavior on scale { NumberAnimation { duration: 300; easing.type: Easing.OutBack } }
    Behavior on opacity { NumberAnimation { duration: 200 } }

    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        radius: 48
        line: 6
        surface: Surfaces.primary
    }
    MouseArea { anchors.fill: parent }
    Picture {
        name: ({ jackpot: "trophy", chips: view.said.isPlay ? "chip-violet" : "chip-gold", experience: "star", gift: "gift" })[view.said.kind] ?? "star"
        width: view.isGift ? 110 : 200
        height: view.isGift ? 110 : 150
        fillMode: Image.PreserveAspectFit
        x: view.isGift ? 30 : (parent.width - width) / 2
        y: 24
    }
    Label {
        text: view.isGift ? Texts.get(view.said.name ? "BINGO_SMALL_SPIN_FOR" : "BINGO_SMALL_GIFT", view.said.name)
            : view.said.kind === "experience" ? Texts.get("BINGO_SMALL_N_POINTS", view.said.amount)
            : "+" + Texts.amount(view.said.amount ?? 0)
        size: view.isGift ? 40 : 72
        color: Theme.ink
        x: view.isGift ? 156 : 30
        y: view.isGift ? 31 : 180
        width: parent.width - x - 30
        height: 96
        wrapMode: Text.WordWrap
        maximumLineCount: 2
        fontSizeMode: Text.Fit
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Label {
        visible: view.said.isPlay ?? false
        text: Texts.get("BINGO_ONLY_PLAY_CHIPS")
        size: 32
        color: Theme.ink
        x: 30
        y: 276
        width: parent.width - 60
        horizontalAlignment: Text.AlignHCenter
    }
    SecondaryButton {
        objectName: "BTN_SmallGift"
        visible: view.isGift
        text: Texts.get("BINGO_SMALL_GIVE")
        size: 40
        x: 60
        y: 150
        width: parent.width - 120
        height: 98
    }
}
