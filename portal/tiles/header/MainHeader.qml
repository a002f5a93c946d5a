import QtQuick
import shell
import portal

// The block above a lobby that live-ops gives banners and categories.
Row {
    spacing: Theme.tileGap
    height: 294

    MainHeaderWidget { id: widget }
    Carousel {
        width: 900
        height: parent.height
        visible: banners.length > 0
        banners: widget.banners
    }
    Repeater {
        model: widget.categories
        ShortcutTile {}
    }
}
