import QtQuick
import shell
import portal

// One tile of a custom lobby.
DownloadTile {
    id: tile

    required property int index
    required property var modelData
    property int entry: index  // when it comes in

    download: shortcut
    objectName: modelData.name
    title: shortcut.title
    picture: modelData.picture
    photo: remote.image
    hue: modelData.hue
    badge: shortcut.badge

    ShortcutComponent {
        id: shortcut
        shortcut: tile.modelData
    }
    RemotePicture {
        id: remote
        retries: 5
        // Without a host there is none but the app's own.
        address: {
            const address = tile.modelData.address.replace("{LANG}", Texts.language.toUpperCase());
            return address.startsWith("http") ? address : "";
        }
    }
    Loader {
        active: shortcut.avatar !== ""
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: Theme.inside
        sourceComponent: Avatar {
            size: 120
            photo: face.image
            RemotePicture {
                id: face
                shownSize: 120
                address: shortcut.avatar
            }
        }
    }
    LobbyItemAnimation {
        target: tile
        playOnAwake: true
        index: Math.min(tile.entry, 6)
        delayFactor: 40
    }
}
