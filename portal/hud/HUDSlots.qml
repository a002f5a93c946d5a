import QtQuick
import engine
import shell
import portal

// Beside the slot machines: the player's level there, and the bonus that a timer gives.
Loader {
    id: side

    required property HUDView hud
    required property HUDSlotsView slots

    sourceComponent: Column {
        spacing: Theme.tileGap

        IconButton {
            objectName: "BTN_SLOTS_LEVEL"
            visible: side.hud.level > 0
            picture: "crown"
            Label {
                text: side.hud.level
                size: Theme.least
                raised: true
                anchors.centerIn: parent
                anchors.verticalCenterOffset: 6
            }
            IconButton {  // beside it: the column stays narrow
                objectName: "BTN_SLOTS_VIP"
                picture: "star"
                width: 76
                height: 76
                x: parent.width + 12
                y: 10
            }
            IconButton {
                objectName: "BTN_SLOTS_OFFER"
                visible: side.slots.hasOffer
                picture: "pack-3"
                width: 76
                height: 76
                x: parent.width + 12
                y: parent.height + Theme.tileGap
                Label {
                    visible: side.slots.offer.counting
                    text: side.slots.offer.text
                    size: Theme.least
                    raised: true
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.top: parent.bottom
                    anchors.topMargin: 4
                }
            }
        }
        IconButton {
            objectName: "BTN_SLOTS_HOURLY_BONUS"
            picture: "gift"
            enabled: side.slots.isBonusReady
            scale: 1 + 0.12 * Math.max(0, 1 - Math.abs(calling.phase * calling.duration / 160 - 1))
            Sway {  // a short beat, and a pause
                id: calling
                duration: 320 + Theme.turnaround
                running: side.slots.isBonusReady
            }
            Label {
                visible: side.slots.bonusCountdown.counting
                text: side.slots.bonusCountdown.text
                size: Theme.least
                raised: true
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.top: parent.bottom
                anchors.topMargin: 4
            }
        }
        Item {  // the gift's time lies between
            visible: side.slots.hasChest
            width: Theme.control
            height: Theme.control + Theme.tileGap

            Picture {
                visible: side.slots.isChestFull
                name: "sunburst"
                size: 250
                anchors.centerIn: chest
                opacity: 0.7 + 0.3 * shine.wave
                Sway {
                    id: shine
                    duration: 2750
                    running: side.slots.isChestFull
                }
            }
            IconButton {
                id: chest
                objectName: "BTN_SLOTS_CHEST"
                picture: "pack-5"
                enabled: side.slots.isChestFull
                y: Theme.tileGap
                Label {
                    readonly property real chips: side.slots.chestAmount
                    text: chips < 1e4 ? Texts.amount(chips) : Texts.shortAmount(chips - chips % (chips < 1e6 ? 100 : 1e5))
                    size: Theme.least
                    raised: true
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.top: parent.bottom
                    anchors.topMargin: 4
                }
            }
        }
    }
}
