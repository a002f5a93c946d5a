import QtQuick
import shell
import portal

// A lobby of many games: the games of the day at the left, then the large tiles and two rows of small ones, which
// scroll if there is no room for all.
Item {
    id: custom

    required property TheLobbyView lobby

    readonly property int tileHeight: 294
    readonly property int rowsHeight: 2 * tileHeight + Theme.tileGap

    anchors.fill: parent

    Row {
        id: strip
        x: Theme.edge
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 21
        spacing: Theme.gap
        visible: custom.lobby.featured.length > 0

        Repeater {
            model: custom.lobby.isMain ? [] : custom.lobby.featured
            TallTile {
                width: 250
                scale: 0.98
            }
        }
        Rectangle {
            width: 4
            height: custom.rowsHeight - 2 * Theme.gap
            radius: 2
            color: Theme.line
            opacity: 0.6
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Flickable {
        id: area

        readonly property real start: strip.visible ? strip.x + strip.width + Theme.gap - margin : 0
        readonly property real margin: strip.visible ? Theme.inside : Theme.edge
        readonly property bool fits: tiles.width + 2 * margin <= width

        x: start
        width: parent.width - start
        height: parent.height
        contentWidth: Math.max(width, tiles.width + margin + Theme.edge)
        interactive: custom.lobby.canScroll && !fits
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.DragAndOvershootBounds
        clip: strip.visible  // nothing slides over the games of the day
        onContentXChanged: if (contentX > 0) custom.lobby.scrolled()
        Connections {
            target: custom.lobby
            function onPlaceChanged() { area.contentX = 0; }
        }

        SideWheel { view: area }
        Row {
            id: tiles
            x: area.fits ? (area.width - width) / 2 : area.margin
            anchors.verticalCenter: parent.verticalCenter
            anchors.verticalCenterOffset: 21
            spacing: Theme.tileGap

            Repeater {
                model: custom.lobby.isMain ? [] : custom.lobby.large
                TallTile { width: 420 }
            }
            Grid {
                rows: 2
                flow: Grid.TopToBottom
                spacing: Theme.tileGap
                Repeater {
                    model: custom.lobby.isMain ? [] : custom.lobby.small
                    ShortcutTile {
                        width: 351
                        height: custom.tileHeight
                        entry: custom.lobby.large.length + Math.floor(index / 2)
                    }
                }
            }
        }
    }
    ScrollArrow {
        view: area
        anchors.leftMargin: Theme.inside
        anchors.verticalCenterOffset: 21
    }
    ScrollArrow {
        view: area
        atEnd: true
        anchors.rightMargin: Theme.inside
        anchors.verticalCenterOffset: 21
    }
}
