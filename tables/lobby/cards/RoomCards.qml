import QtQuick
import shell
import tables

// The rooms as cards in a strip. The arrows go on by four; a drag comes to rest at a card's edge.
Item {
    id: view

    required property RoomCardsController controller
    property string picture  // for rooms that have none
    property bool seen: true

    // Up to four fill the strip.
    readonly property int count: controller.rooms.length
    readonly property int cardWidth: count === 3 || count === 4 ? Math.min(520, (strip.width - strip.rightMargin + strip.spacing) / count - strip.spacing) : 400
    readonly property int step: cardWidth + strip.spacing

    FilterBar {
        controller: view.controller
        visible: view.controller.filters.length > 0
        z: 1
        x: 290
        y: 150
    }
    ListView {
        id: strip
        anchors.fill: parent
        anchors.leftMargin: 300
        rightMargin: 60
        anchors.topMargin: 250
        clip: true
        orientation: ListView.Horizontal
        spacing: 28
        snapMode: ListView.SnapToItem
        boundsBehavior: Flickable.DragOverBounds
        model: view.controller.rooms.length
        delegate: RoomCard {
            required property int index
            width: view.cardWidth
            room: view.controller.rooms[index] ?? ({})
            number: index
            picture: view.picture
            busy: view.controller.isBusy
            seen: view.seen
        }
        NumberAnimation {
            id: paging
            target: strip
            property: "contentX"
            duration: 1000
            easing.type: Easing.InOutQuad
            onFinished: strip.returnToBounds()
        }
        function page(by: int) {
            if (paging.running)
                return;
            const most = Math.max(0, contentWidth + rightMargin - width);
            const there = Math.round(contentX / view.step + 4 * by) * view.step;
            paging.to = Math.max(0, Math.min(most, there));
            paging.start();
        }
    }
    IconButton {
        objectName: "BTN_Left"
        icon: "caret-left"
        visible: strip.count > 4 && strip.contentX > view.step * 0.05
        x: 262
        y: 560
        onClicked: strip.page(-1)
    }
    IconButton {
        objectName: "BTN_Right"
        icon: "caret-right"
        visible: strip.count > 4 && strip.contentX < strip.contentWidth + strip.rightMargin - strip.width - view.step * 0.05
        x: parent.width - width - 16
        y: 560
        onClicked: strip.page(1)
    }
    Spinner {
        visible: view.controller.isBusy
        size: 96
        anchors.centerIn: strip
    }
}
