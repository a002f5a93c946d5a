import QtQuick
import engine
import shell
import bingo

// The rooms: prices above, rooms below. The middle one is in front, its neighbours smaller and darker. They are drawn
// along, or brought to the middle by a touch.
Control {
    id: carousel

    objectName: "CRS_Rooms"
    required property BingoRoomsController controller

    width: 1920
    height: 1080

    IconButton {
        objectName: "BTN_Back"
        icon: "caret-left"
        x: 44
        y: 192
    }
    Title {
        text: Texts.get("HUD_ROOMS")
        x: 168
        y: 204
        width: 330
        horizontalAlignment: Text.AlignLeft
    }
    Row {
        id: tabs
        anchors.horizontalCenter: parent.horizontalCenter
        y: 196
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
    ListView {
        id: list

        // The controller says which room is in front; whoever draws the list along tells it.
        readonly property int current: carousel.controller.current
        function goOn() {
            if (!moving)
                currentIndex = current;
        }
        // Other rooms begin at the first one, whichever is in front.
        function begin() {
            goOn();
            positionViewAtIndex(current, ListView.Center);
        }
        onCurrentChanged: goOn()
        onCountChanged: Qt.callLater(begin)
        onCurrentIndexChanged: {
            if (moving)
                carousel.select(currentIndex);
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
        model: carousel.controller.rooms.length
        delegate: Item {
            id: stand
            required property int index
            readonly property real away: (x + width / 2 - list.contentX) / width - list.width / width / 2
            readonly property real far: Math.min(1, Math.abs(away))
            z: 9 - Math.abs(away)
            width: 552
            height: 730
            BingoRoomCard {
                objectName: "BTN_Room"
                room: carousel.controller.rooms[stand.index] ?? {}
                isCentred: stand.index === carousel.controller.current
                isGoing: carousel.controller.going !== "" && carousel.controller.going === room.id
                scale: 1 - 0.16 * stand.far
                x: (stand.width - width) / 2 + 24 * Math.max(-1, Math.min(1, stand.away))
                onClicked: select(stand.index)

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
                if (!turn.running && to >= 0 && to < list.count)
                    carousel.select(to);
                turn.restart();
            }
        }
        Timer {
            id: turn
            interval: 150
        }
    }
}
