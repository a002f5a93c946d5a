import QtQuick
import shell
import marketplace

// Back, filter, order and wardrobe lead about; the basket is gold as soon as there is something in it.
Item {
    id: bar

    required property BazaarController shop

    property string filter          // none where there is nothing to choose
    property string order
    readonly property int count: shop.basket.rows?.length ?? 0
    readonly property bool hasNew: shop.basket.hasNew ?? false
    readonly property bool isBasketOpen: shop.open === "basket"
    readonly property bool free: shop.open === "" && !("isGood" in shop.notice)  // nothing lies open
    readonly property bool canGoBack: shop.category !== "" || shop.isWardrobe

    height: 124

    BarGround {
        atBottom: true
        violet: bar.shop.isWardrobe
    }
    Row {
        x: Fit.left + 28
        y: 12
        spacing: 20
        IconButton {
            objectName: "BTN_Back"
            visible: bar.canGoBack
            icon: "arrow-left"
            lineIcon: true
            enabled: bar.free
            anchors.verticalCenter: parent.verticalCenter
        }
        GameButton {
            objectName: "TGL_Wardrobe"
            rank: "secondary"
            enabled: bar.free
            text: Texts.get(bar.shop.isWardrobe ? "CATALOG" : "WARDROBE")
            icon: bar.shop.isWardrobe ? "storefront" : "coat-hanger"
            size: 36
            width: bar.canGoBack ? 440 : 556
            height: 100
        }
    }
    Row {
        x: 664
        y: 17
        spacing: 20
        ChoiceButton {
            objectName: "TGL_Subcategory"
            isOnce: true
            visible: text && !bar.isBasketOpen
            text: bar.filter
            enabled: bar.free || bar.shop.open === "filter"
            opacity: enabled ? 1 : 0.4
            icon: "funnel"
            trailingIcon: "caret-up"
            width: 330
        }
        ChoiceButton {
            objectName: "TGL_Sort"
            isOnce: true
            visible: text && !bar.isBasketOpen
            text: bar.order
            enabled: bar.free || bar.shop.open === "order"
            opacity: enabled ? 1 : 0.4
            icon: "sort-ascending"
            trailingIcon: "caret-up"
            width: 330
        }
    }
    GameButton {
        id: basket
        objectName: "BTN_ShoppingBasket"
        rank: bar.count > 0 || bar.shop.isSaved ? "primary" : "quiet"
        text: Texts.get(bar.shop.isSaved ? "SAVE_CONFIRMED" : bar.count > 0 && !bar.hasNew ? "SAVE_AVATAR"
            : bar.isBasketOpen ? "BUY_AND_SAVE" : "SHOPPING_BASKET")
        enabled: bar.count > 0 && (bar.free || bar.isBasketOpen || bar.shop.open === "colours")
        busy: bar.shop.isSaving
        icon: bar.shop.isSaved || (bar.count > 0 && !bar.hasNew) ? "check-circle" : "shopping-cart"
        size: 38
        width: 512
        height: 100
        x: parent.width - width - 28 - Fit.right
        y: 12
        Aiming { visible: bar.isBasketOpen }  // "buy" comes where "basket" was
        Badge {
            text: bar.count || ""
            size: 30
            x: parent.width - width - 8
            y: -22
        }
    }
    SequentialAnimation {  // "saved" goes, and the basket comes back
        running: bar.shop.isSaved
        PauseAnimation { duration: 1000 }
        NumberAnimation {
            target: basket
            property: "opacity"
            to: 0
            duration: 500
        }
        onStopped: back.start()
    }
    NumberAnimation {
        id: back
        target: basket
        property: "opacity"
        to: 1
        duration: 500
    }
}
