import QtQuick
import shell

// A list of any length, as quick with ten thousand rows as with ten. `rows` are a controller's ScrollRows. Each row is a
// delegate with `required property int row` and `required property var cell`, which is what the controller says of it:
//   ScrollList { rows: screen.players; cellSize: 96; delegate: PlayerRow {} }
// A control in a row tells which one it is by `onClicked: select(row)`; the controller gets its record with
// OnSelect(control, rows, …).
Flickable {
    id: list

    property alias rows: cells.rows
    property alias delegate: cells.delegate
    property alias horizontal: cells.horizontal
    property alias reversed: cells.reversed            // from the bottom up, as a chat; or from the right
    property alias cellSize: cells.cellSize
    property alias spacing: cells.spacing
    property alias padding: cells.padding
    property alias activePadding: cells.activePadding
    property bool scrollbar: !horizontal

    // 0 at the first row, 1 at the last
    readonly property real place: {
        const way = horizontal ? contentWidth - width : contentHeight - height;
        const gone = horizontal ? contentX : contentY;
        return way <= 0 ? 0 : reversed ? 1 - gone / way : gone / way;
    }

    contentWidth: horizontal ? cells.length : width
    contentHeight: horizontal ? height : cells.length
    flickableDirection: horizontal ? Flickable.HorizontalFlick : Flickable.VerticalFlick
    boundsBehavior: Flickable.DragOverBounds
    clip: true

    Keys.enabled: bar.visible && activeFocus  // from a row's control they lead to the next one
    Keys.onUpPressed: bar.scrollUp()
    Keys.onDownPressed: bar.scrollDown()

    ScrollCells {
        id: cells
        width: list.contentWidth - (bar.visible ? bar.width + Theme.inside : 0)
        height: list.contentHeight
        spacing: Theme.inside
        position: list.horizontal ? list.contentX : list.contentY
        extent: list.horizontal ? list.width : list.height
        onMoved: place => {
            if (place === position)  // an animation goes on
                return;
            if (list.horizontal)
                list.contentX = place;
            else
                list.contentY = place;
        }
    }
    Scrollbar {
        id: bar
        parent: list
        view: list
        visible: list.scrollbar && list.contentHeight > list.height
        anchors.right: parent.right
        height: parent.height
    }
}
