import QtQuick
import engine
import shell
import bingo

// The rooms: prices above, rooms below. The middle one is in front, its neighbours smaller and darker. They are drawn
// along, or brought to the middle by a touch, and go round in a circle.
Control {
    id: carousel

    objectName: "CRS_Rooms"
    required property BingoRoomsController controller
    property real beyond: 0  // so much further the window reaches, on each side

    width: 1920
    height: 1080

    IconButton {
        objectName: "BTN_Back"
        icon: "caret-left"
        x: 28 - carousel.beyond
        y: 192
    }
    Title {
        id: heading
        text: Texts.get("HUD_ROOMS")
        x: 152 - carousel.beyond
        y: 204
        width: 330
        horizontalAlignment: Text.AlignLeft
    }
    QuietButton {
        id: lobby
        objectName: "BTN_Lobby"
        visible: carousel.controller.isInRoom
        text: Texts.get("BINGO_LOBBY")
        icon: "door-open"
        size: 36
        width: 300
        height: 96
        x: 1876 + carousel.beyond - width
        y: 192
    }
    QuietButton {
        id: sort
        objectName: "BTN_Sort"
        text: Texts.get(["BINGO_BY_PRICE", "BINGO_POT", "BINGO_BY_PLAYERS", "BINGO_BY_NAME"][carousel.controller.order])
        icon: "sort-ascending"
        size: 36
        width: 260
        height: 96
        x: (lobby.visible ? lobby.x - 20 : 1876 + carousel.beyond) - width
        y: 192
    }
    Flickable {  // in the middle, as long as there is room for them
        id: strip
        readonly property real first: heading.x + Math.min(heading.implicitWidth, heading.width) + 32
        readonly property real last: sort.x - 32
        width: Math.min(tabs.width, last - first)
        height: 104
        x: Math.max(first, Math.min(last - width, (carousel.width - width) / 2))
        y: 188
        contentWidth: tabs.width
        interactive: contentWidth > width
        clip: interactive
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.DragOverBounds
        SideWheel { view: strip }
        Row {
            id: tabs
            y: 8
            spacing: 14
            Repeater {
                model: carousel.controller.prices.length + 1
                Tab {
                    required property int index
                    objectName: "TAB_Price"
                    text: index === 0 ? Texts.get("BINGO_ALL") : Texts.amount(carousel.controller.prices[index - 1] ?? 0)
                    current: index === carousel.controller.price
                    width: Math.max(136, implicitWidth)
                    height: 88
                    onClicked: select(index)
                }
            }
        }
    }
    ListView {
        id: list

        // Three rooms or more come again and again, so often that nobody finds an end.
        readonly property int rooms: carousel.controller.rooms.length
        readonly property int rounds: rooms > 2 ? 201 : 1

        // The controller says which room is in front; whoever draws the list along tells it.
        readonly property int current: carousel.controller.current
        function goOn() {  // the shorter way
            if (moving || rooms === 0)
                return;
            let step = current - currentIndex % rooms;
            if (rounds > 1 && Math.abs(step) > rooms / 2)
                step -= Math.sign(step) * rooms;
            currentIndex += currentIndex + step < 0 ? step + rooms : step;
        }
        // Other rooms begin at the first one, whichever is in front.
        function begin() {
            currentIndex = Math.floor(rounds / 2) * rooms + current;
            positionViewAtIndex(currentIndex, ListView.Center);
        }
        onCurrentChanged: goOn()
        onCountChanged: Qt.callLater(begin)
        onDragStarted: carousel.controller.draw()
        onCurrentIndexChanged: {
            if (moving)
                carousel.select(currentIndex % rooms);
            else
                Qt.callLater(goOn);  // other rooms have come, and the list began anew
        }

        y: 336
        width: 1920
        height: 730
        displayMarginBeginning: 800
        displayMarginEnd: 800
        orientation: ListView.Horizontal
        snapMode: ListView.SnapToItem
        highlightRangeMode: ListView.StrictlyEnforceRange
        highlightMoveDuration: 300
        preferredHighlightBegin: (width - 552) / 2
        preferredHighlightEnd: (width + 552) / 2
        model: rooms * rounds
        delegate: Item {
            id: stand
            required property int index
            readonly property int at: index % Math.max(1, list.rooms)
            readonly property real away: (x + width / 2 - list.contentX) / width - list.width / width / 2
            readonly property real far: Math.min(1, Math.abs(away))
            z: 9 - Math.abs(away)
            width: 552
            height: 730
            BingoRoomCard {
                objectName: "BTN_Room"
                room: carousel.controller.rooms[stand.at] ?? {}
                isCentred: stand.index === list.currentIndex
                isGoing: carousel.controller.going !== "" && carousel.controller.going === room.id
                scale: 1 - 0.16 * stand.far
                x: (stand.width - width) / 2 + 24 * Math.max(-1, Math.min(1, stand.away))
                onClicked: select(stand.at)

                Flat {  // the others lie in the shadow
                    visible: stand.far > 0.05
                    anchors.fill: parent
                    radius: 50
                    color: Qt.alpha(Theme.night, 0.42 * stand.far)
                    line: 0
                }
            }
        }
        WheelHandler {
            target: null
            onWheel: event => {
                const to = list.current - Math.sign(event.angleDelta.y + event.angleDelta.x);
                if (!turn.running && (list.rounds > 1 || (to >= 0 && to < list.count)))
                    carousel.select((to + list.rooms) % list.rooms);
                turn.restart();
            }
        }
        Timer {
            id: turn
            interval: 150
        }
    }
}
