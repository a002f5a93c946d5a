import QtQuick
import engine
import shell
import portal
import slots

Scene {
    SlotsGiftsController { id: gifts }
    WideFrame {
        controller: gifts
        title: Texts.get("SLOTS_GIFTS")
        panelWidth: 1620
        panelHeight: 984
        besideName: "BTN_Close"

        ScrollList {
            x: 50
            y: 24
            width: parent.width - 100
            height: 636
            rows: gifts.gifts
            cellSize: 118
            spacing: 10
            delegate: SlotsGiftRow {}
        }
        Words {
            visible: gifts.isEmpty
            text: Texts.get("SLOTS_NO_GIFTS")
            width: 1000
            horizontalAlignment: Text.AlignHCenter
            x: (parent.width - width) / 2
            y: 280
        }
        Rectangle {
            x: 4
            y: 676
            width: parent.width - 8
            height: 4
            color: Theme.line
        }
        IconButton {  // the gold one does it, too, if there is nothing to collect
            objectName: gifts.canCollectAll ? "BTN_SendGifts" : ""
            visible: gifts.canCollectAll
            icon: "paper-plane-tilt"
            width: 104
            height: 104
            x: 50
            y: 712
        }
        Label {
            text: Texts.get("SLOTS_GIFTS_HINT")
            size: 32
            strong: false
            color: Theme.mist
            x: gifts.canCollectAll ? 176 : 60
            y: 690
            width: 570 - x
            height: 150
            wrapMode: Text.WordWrap
            verticalAlignment: Text.AlignVCenter
        }
        QuietButton {
            objectName: "BTN_ReturnAll"
            text: Texts.get("SLOTS_RETURN_ALL")
            visible: !gifts.isEmpty
            enabled: gifts.canReturnAll
            width: 450
            height: 108
            x: 596
            y: 712
        }
        PrimaryButton {
            objectName: gifts.canCollectAll ? "BTN_CollectAll" : "BTN_SendGifts"
            text: Texts.get(gifts.canCollectAll ? "SLOTS_COLLECT_ALL" : "SLOTS_SEND_GIFTS")
            width: 490
            height: 108
            x: 1070
            y: 712
        }
    }
}
