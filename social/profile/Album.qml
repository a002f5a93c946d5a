import QtQuick
import shell
import social

// Albums, or the photos in one, as cards in a row.
Item {
    id: view

    required property AlbumController album

    readonly property int tileWidth: 262

    height: 350

    IconButton {
        id: back
        objectName: "BTN_AllAlbums"
        visible: view.album.album > 0
        icon: "caret-left"
        width: 72
        height: 72
        y: -24
    }
    Label {
        visible: view.album.isRead
        text: view.album.album > 0 ? Texts.get("ALBUM_NUMBER", view.album.album)
            : Texts.get("USERS_ALBUMS", view.album.owner)
        size: 34
        color: Theme.chips
        x: back.visible ? 92 : 8
        width: 420
    }
    Label {
        visible: view.album.isOwn && view.album.album > 0
        text: Texts.get("ALBUM_HINT")
        size: 28
        strong: false
        color: Theme.mist
        x: parent.width - width
        y: 4
    }
    Label {
        visible: view.album.isRead && !view.album.tiles.length && !view.album.isOwn
        text: Texts.get("ALBUM_NONE")
        size: 32
        strong: false
        color: Theme.mist
        x: 8
        y: 60
    }
    Flickable {
        y: 56
        width: parent.width
        height: 296
        contentWidth: row.width
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.StopAtBounds
        clip: true

        Row {
            id: row
            spacing: 20
            Repeater {
                model: view.album.tiles
                Touchable {
                    id: tile

                    required property var modelData
                    required property int index

                    objectName: "BTN_Photo"
                    enabled: view.album.isOwn || !view.album.album  // others' photos are only looked at
                    width: view.tileWidth
                    height: 288
                    onClicked: select(index)

                    Flat {
                        anchors.fill: parent
                        radius: 26
                        color: Theme.cream
                        borderColor: tile.modelData.isMain ? Theme.gold : Theme.cream
                        line: 6
                    }
                    PaintedPicture {
                        image: photo.image
                        crop: true
                        radius: 18
                        x: 12
                        y: 12
                        width: 238
                        height: 232
                        opacity: empty ? 0 : 1
                        Behavior on opacity {
                            NumberAnimation { duration: 500 }
                        }
                        RemotePicture {
                            id: photo
                            address: tile.modelData.address
                            shownSize: 238
                        }
                    }
                    Label {
                        text: tile.modelData.date
                        size: 28
                        color: Theme.ink
                        width: parent.width
                        y: 249
                        horizontalAlignment: Text.AlignHCenter
                    }
                    FocusRing {
                        control: tile
                        radius: 30
                    }
                }
            }
            Pressable {
                id: add
                objectName: "BTN_AddPhoto"
                visible: view.album.isOwn && view.album.isRead
                busy: view.album.isUploading
                width: view.tileWidth
                height: 288

                Plate {
                    anchors.fill: parent
                    radius: 26
                    line: 4
                    surface: People.sunk
                }
                Loader {
                    active: add.busy
                    anchors.centerIn: parent
                    sourceComponent: Spinner {}
                }
                Icon {
                    visible: !add.busy
                    name: "camera"
                    size: 92
                    color: Theme.mist
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 62
                }
                Label {
                    visible: !add.busy
                    text: Texts.get("ALBUM_ADD")
                    size: 32
                    width: parent.width - 32
                    x: 16
                    y: 186
                    horizontalAlignment: Text.AlignHCenter
                }
                FocusRing {
                    control: add
                    radius: 30
                }
            }
        }
    }
}
