import QtQuick
import shell
import portal

// One tile of a custom lobby.
Tile {
    id: tile

    required property int index
    required property var modelData
    property bool isFeatured: false
    property int entry: index  // when it comes in

    objectName: modelData.name
    title: shortcut.title
    picture: modelData.picture
    hue: modelData.hue
    badge: shortcut.badge
    status: shortcut.status

    ShortcutComponent {
        id: shortcut
        shortcut: tile.modelData
        isFeatured: tile.isFeatured
    }
    LobbyItemAnimation {
        target: tile
        playOnAwake: true
        index: Math.min(tile.entry, 6)
        delayFactor: 40
    }
}
