import QtQuick
import engine
import shell
import portal
import economy

// The shop: the largest pack first, in a row that scrolls sideways; below it the free chips.
Scene {
    PaymentsController { id: shop }

    WideFrame {
        controller: shop
        title: shop.title
        closable: shop.canClose
        closeName: "BTN_ClosePopup"
        panelWidth: 1820
        panelHeight: 984
        onBack: {
            if (!closable)
                backKey.press();
        }

        Control {
            id: backKey
            objectName: "BTN_BackKey"
        }
        Flickable {
            id: shelf
            visible: !shop.isBuying
            x: 6
            width: parent.width - 12
            height: 676
            contentWidth: row.width + 2 * row.x
            flickableDirection: Flickable.HorizontalFlick
            boundsBehavior: Flickable.StopAtBounds
            interactive: contentWidth > width
            clip: true

            SideWheel { view: shelf }
            Row {
                id: row
                x: 34
                y: 38
                spacing: 28
                Repeater {
                    model: shop.packs
                    PackTile { hasPrice: !shop.isPending }
                }
            }
        }
        Words {
            visible: shop.packs.length === 0 && !shop.isBuying
            text: Texts.get("SHOP_EMPTY")
            width: 1100
            anchors.horizontalCenter: parent.horizontalCenter
            y: 280
        }
        Spinner {
            visible: shop.isBuying
            size: 140
            anchors.centerIn: parent
        }
        PaidChipsRow {
            visible: shop.isPending && shop.packs.length > 0 && !shop.isBuying
            x: 40
            y: 684
        }
        FreeChipsRow {
            visible: shop.hasGift && !shop.isBuying
            shop: shop
            x: 40
            y: 684
        }
    }
}
