import QtQuick
import engine
import shell
import tables
import marketplace

// The avatar shop: me in the tent, the shelf beside me, and the bar below.
Scene {
    id: scene

    readonly property int topBar: 126
    readonly property int bottomBar: 124
    readonly property bool hasShelf: tent.category !== "" || tent.isWardrobe
    readonly property var orders: ["NAME_A_Z", "NAME_Z_A", "NEW", "OLD", "EXPENSIVE", "CHEAP"]

    function nameOfFilter(id: string): string {
        return id ? Texts.getOr(id, Texts.get("PDB_ITEM")) : Texts.get("BAZAAR_ALL");
    }

    BazaarController { id: tent }
    GameFrame {
        controller: tent
        icon: "dress"
        title: Texts.get("BAR_MARKETPLACE")

        KeyFence {  // the back key goes one step back, and only from the first shelf it goes home
            id: ground
            width: scene.width
            height: scene.height
            anchors.centerIn: parent
            closed: scene.hasShelf || tent.open !== "" || (tent.notice.isGood ?? null) !== null
            onBack: steps.press()

            Control {
                id: steps
                objectName: "BTN_StepBack"
            }
            Backdrop { calm: 0.5 }
            Rectangle {
                visible: tent.isWardrobe
                anchors.fill: parent
                color: "#3A1F8A"
                opacity: 0.45
            }
            DressingStage {
                id: stage
                y: scene.topBar
                width: 640 + (parent.width - 1920) / 3
                height: parent.height - y - scene.bottomBar
                figure: tent.figure
                busy: tent.isDressing
                skin: tent.skin || "white"
                skinShown: !tent.isWardrobe && tent.open !== "basket"
                violet: tent.isWardrobe
                view: tent.isWardrobe || tent.open === "basket" ? "" : ({
                    FACE: "face", EYEWEAR: "face", HAIR: "hat", HEADGEAR: "hat", COMPLEMENTS: "hat", TSHIRT: "top",
                    WARM_CLOTHING: "top", PANTS_SKIRTS: "legs", FOOTWEAR: "feet"
                })[tent.category] ?? ""
            }
            Rectangle {  // the tent's edge
                x: stage.width
                y: scene.topBar
                width: 5
                height: stage.height
                color: Theme.gold
            }
            Item {
                id: room
                x: stage.width + 5
                y: scene.topBar
                width: parent.width - x
                height: stage.height
                clip: true

                readonly property real shelfY: (height - 830) / 2

                Title {
                    id: title
                    x: 39
                    y: room.shelfY + 20
                    horizontalAlignment: Text.AlignLeft
                    width: Math.min(implicitWidth, 800)
                    text: Texts.getOr(tent.title, Texts.get("PDB_ITEM"))
                }
                Label {
                    visible: scene.hasShelf
                    text: tent.count
                    size: 34
                    strong: false
                    color: Theme.mist
                    anchors.left: title.right
                    anchors.leftMargin: 20
                    anchors.baseline: title.baseline
                }
                Words {
                    visible: scene.hasShelf && tent.count === 0
                    text: Texts.get("BAZAAR_EMPTY")
                    width: parent.width - 200
                    horizontalAlignment: Text.AlignHCenter
                    anchors.centerIn: parent
                }
                Control { id: tiles; objectName: scene.hasShelf ? "BTN_Tile" : "BTN_Category" }
                Control { id: crosses; objectName: "BTN_RemoveTile" }
                ScrollList {
                    id: shelf

                    readonly property int cell: tent.hasCostumes ? 358 : 292

                    y: room.shelfY + (scene.hasShelf ? 80 : 70)
                    width: parent.width
                    height: 830 - 76
                    clip: false  // names, crosses and sashes stand out; the room cuts off what is too far
                    horizontal: true
                    rows: tent.shelf
                    cellSize: cell
                    spacing: 26
                    padding: 39
                    activePadding: 320
                    delegate: ShelfColumn {
                        shop: tent
                        bounds: room
                        onChosen: index => {
                            if (scene.hasShelf)
                                shelf.reveal(row);
                            tiles.select(index);
                        }
                        onRemoved: index => crosses.select(index)
                    }
                    Behavior on contentX {
                        id: paging
                        enabled: false
                        NumberAnimation {
                            duration: 600
                            easing.type: Easing.InOutCubic
                        }
                    }
                    function goTo(place: real) {  // less than half a tile is not left over
                        const end = contentWidth - width;
                        paging.enabled = true;
                        contentX = end - place < cell / 2 ? Math.max(0, end) : place < cell / 2 ? 0 : place;
                        paging.enabled = false;
                    }
                    function reveal(column: int) {  // all of a tile that sticks out, with its cross
                        const start = padding + column * (cell + spacing);
                        if (start - padding < contentX)
                            goTo(start - padding);
                        else if (start + cell + padding > contentX + width)
                            goTo(start + cell + padding - width);
                    }
                }
                Row {
                    visible: shelf.contentWidth > shelf.width + 1
                    x: parent.width - width - 44 - Fit.right
                    y: room.shelfY + 12
                    spacing: 16
                    IconButton {
                        objectName: "BTN_SwypeLeft"
                        icon: "caret-left"
                        lineIcon: true
                        enabled: shelf.contentX > 1
                        width: 84
                        height: 84
                        onClicked: shelf.goTo(shelf.contentX - 970)
                    }
                    IconButton {
                        objectName: "BTN_SwypeRight"
                        icon: "caret-right"
                        lineIcon: true
                        enabled: shelf.contentX < shelf.contentWidth - shelf.width - 1
                        width: 84
                        height: 84
                        onClicked: shelf.goTo(shelf.contentX + 970)
                    }
                }
            }

            // What lies open: all else is dark, and a touch there closes it.
            Control { id: closer; objectName: "BTN_Beside" }
            Rectangle {
                id: veil
                readonly property bool isWhole: ["filter", "order"].includes(tent.open)
                x: isWhole ? 0 : room.x
                y: scene.topBar
                width: parent.width - x
                height: stage.height
                color: Theme.dark
                opacity: tent.open || "isGood" in tent.notice ? 0.6 : 0
                visible: opacity > 0
                Behavior on opacity {
                    NumberAnimation { duration: 200 }
                }
                MouseArea {
                    anchors.fill: parent
                    enabled: veil.opacity > 0 && tent.open !== ""
                    onPressed: mouse => {
                        mouse.accepted = tent.open !== "colours";  // another tile can be touched at once
                        closer.press();
                    }
                }
                MouseArea {  // a notice has a button
                    anchors.fill: parent
                    visible: "isGood" in tent.notice
                }
            }
            Loader {
                active: tent.open === "colours"
                anchors.fill: parent
                sourceComponent: Item {
                    id: choice

                    readonly property int of: tent.colours.of ?? -1
                    readonly property real tileX: room.x + shelf.padding + Math.floor(of / 2) * (shelf.cell + shelf.spacing)
                        - shelf.contentX
                    readonly property real tileY: room.y + shelf.y + 28 + of % 2 * 366

                    Loader {  // the tile itself stays in the light
                        active: choice.of >= 0
                        x: choice.tileX
                        y: choice.tileY
                        sourceComponent: ThingTile {
                            cell: tent.chosenTile
                            onClicked: tiles.select(choice.of)
                            onRemoved: crosses.select(choice.of)
                        }
                    }
                    Control { id: colour; objectName: "BTN_Colour" }
                    ShopBubble {
                        readonly property real target: choice.of < 0 ? Fit.left + 28 + Theme.control / 2 : choice.tileX + 146
                        below: choice.of >= 0 && choice.of % 2 === 0
                        x: Math.max(24, Math.min(choice.width - width - 24, target - width / 2))
                        y: choice.of < 0 ? stage.y + stage.height - 124 - height - 38
                            : below ? choice.tileY + 340 + 38 : choice.tileY - height - 38
                        tailX: Math.max(52, Math.min(width - 52, target - x))
                        colours: tent.colours.colours ?? []
                        chosen: tent.colours.chosen ?? -1
                        onSelected: index => colour.select(index)
                    }
                }
            }
            Item {
                x: room.x
                y: scene.topBar
                width: 638
                height: stage.height
                clip: true
                visible: sheet.x > -sheet.width
                Control { id: undo; objectName: "BTN_RemoveItem" }
                BasketSheet {
                    id: sheet
                    basket: "rows" in tent.basket ? tent.basket : ({ rows: [], before: 0, total: 0 })
                    height: parent.height
                    x: tent.open === "basket" ? 0 : -width - 1
                    onRemoved: index => undo.select(index)
                    Behavior on x {
                        NumberAnimation {
                            duration: 300
                            easing.type: Easing.OutCubic
                        }
                    }
                }
            }
            Control { id: choices; objectName: "BTN_Choice" }
            Loader {
                active: veil.isWhole
                x: tent.open === "filter" || !bar.filter ? 664 : 1014
                anchors.bottom: bar.top
                anchors.bottomMargin: 12
                sourceComponent: ShopList {
                    most: stage.height - 60
                    names: tent.open === "filter" ? tent.filters.map(id => scene.nameOfFilter(id))
                        : scene.orders.map(key => Texts.get(key))
                    chosen: tent.open === "filter" ? tent.filter : tent.order
                    onSelected: index => choices.select(index)
                }
            }
            Loader {
                active: "isGood" in tent.notice
                x: room.x + (room.width - 860) / 2
                y: room.y + (room.height - 600) / 2
                sourceComponent: SavedNotice {
                    failed: !tent.notice.isGood
                    face: tent.face
                }
            }
            MouseArea {  // what is being paid for stays as it is
                width: parent.width
                height: parent.height
                visible: tent.isSaving  // a disabled one would still seem to be touched
                hoverEnabled: true
            }
            ShopBar {
                id: bar
                shop: tent
                y: parent.height - height
                width: parent.width
                filter: tent.filters.length > 1 ? scene.nameOfFilter(tent.filters[tent.filter] ?? "") : ""
                order: scene.hasShelf ? Texts.get(scene.orders[tent.order]) : ""
            }
        }
    }
}
