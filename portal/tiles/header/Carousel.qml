import QtQuick
import engine
import shell
import portal

// Banners of which one is seen at a time. The player swipes from one to the next; left alone, they go on by themselves.
Item {
    id: carousel

    property var banners: []

    ListView {
        id: pages
        anchors.fill: parent
        orientation: ListView.Horizontal
        snapMode: ListView.SnapOneItem
        highlightRangeMode: ListView.StrictlyEnforceRange
        highlightMoveDuration: Theme.topBarIn
        clip: true
        model: carousel.banners
        onCurrentIndexChanged: turn.phase = 0
        delegate: Pressable {
            id: banner

            required property var modelData

            objectName: modelData.shortcut.name
            width: pages.width
            height: pages.height

            ShortcutComponent { shortcut: banner.modelData.shortcut }
            RemotePicture {
                id: remote
                address: banner.modelData.shortcut.address
            }
            Plate {
                anchors.fill: parent
                surface: Surfaces.hue(banner.modelData.shortcut.hue || "blue")
                radius: Theme.tileRadius
                lip: Theme.tileLip
                line: 4
                sink: banner.sink
            }
            PaintedPicture {
                image: remote.image
                height: parent.height
                width: height
                anchors.right: parent.right
                anchors.rightMargin: Theme.edge
            }
            Label {
                text: Texts.get(banner.modelData.title)
                size: Theme.title
                raised: true
                x: Theme.edge
                width: parent.width - height - 2 * x
                height: parent.height
                wrapMode: Text.WordWrap
                verticalAlignment: Text.AlignVCenter
            }
        }
    }
    Sway {
        id: turn
        duration: 5000
        running: pages.count > 1 && !pages.dragging
        onCameRound: pages.currentIndex = (pages.currentIndex + 1) % pages.count
    }
    Row {
        spacing: Theme.inside
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.bottom: parent.bottom
        anchors.bottomMargin: Theme.gap
        Repeater {
            model: pages.count > 1 ? pages.count : 0
            Flat {
                required property int index
                width: 20
                height: width
                color: index === pages.currentIndex ? Theme.gold : Qt.alpha(Theme.night, 0.5)
            }
        }
    }
}
