import QtQuick
import shell
import slots

// A friend's gift: who, what, how long it waits; to collect, and to return the kindness.
Item {
    id: gift

    required property int row
    required property var cell

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 6
        line: 3
        surface: Surfaces.plaque
    }
    PlayerPicture {
        userName: gift.cell.name
        avatarUrl: gift.cell.picture
        size: 96
        framed: false
        x: 16
        y: 8
    }
    Label {
        text: gift.cell.name
        size: 38
        x: 132
        y: 12
        width: 420
    }
    Row {
        x: 132
        y: 60
        spacing: 8
        Icon {
            name: "clock"
            size: 32
            color: Theme.mist
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: TimeLeft.of(gift.cell.minutes)
            size: 30
            strong: false
            color: Theme.mist
        }
    }
    Picture {
        name: gift.cell.isSpins ? "ticket" : "chip-gold"
        size: 78
        x: 566
        y: 16
    }
    Label {
        text: gift.cell.isSpins ? Texts.get("SLOTS_SPINS", gift.cell.amount) : Texts.amount(gift.cell.amount)
        size: 38
        color: Theme.chips
        x: 656
        width: 272
        height: 110
        verticalAlignment: Text.AlignVCenter
    }
    SecondaryButton {
        objectName: "BTN_CollectGift"
        text: Texts.get("SLOTS_COLLECT")
        enabled: gift.cell.canCollect
        size: 36
        width: 270
        height: 88
        x: parent.width - 560
        y: 12
        onClicked: select(gift.row)
    }
    QuietButton {
        objectName: "BTN_ReturnGift"
        text: gift.cell.canReturn ? Texts.get("SLOTS_RETURN") : ""
        icon: gift.cell.canReturn ? "" : "check"
        lineIcon: true
        enabled: gift.cell.canReturn
        size: 36
        width: 252
        height: 88
        x: parent.width - 274
        y: 12
        onClicked: select(gift.row)
    }
}
