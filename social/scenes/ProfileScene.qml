import QtQuick
import engine
import shell
import portal
import social

// A player's whole profile: picture and deeds at the left; what they are proud of, what they tell, and their album.
Scene {
    id: scene

    readonly property PlayerController person: player

    ProfileController { id: player }
    AlbumController { id: album }

    WideFrame {
        controller: player
        title: player.name
        panelWidth: 1720
        panelHeight: 984

        Picture {
            name: "glow"
            size: 620
            x: -20
            y: -40
            opacity: 0.6
        }
        Plate {
            x: 44
            y: 36
            width: 476
            height: 476
            radius: 46
            lip: 8
            surface: Surfaces.goldFrame

            Flat {
                anchors.fill: photo
                radius: 34
                color: Theme.raised
                borderColor: Theme.raised
            }
            Icon {
                visible: photo.empty && !animal.visible
                name: "user"
                size: 250
                opacity: 0.85
                anchors.centerIn: photo
            }
            Picture {
                id: animal
                visible: photo.empty && player.isRead && face.standIn
                name: face.standIn
                size: 360
                anchors.centerIn: photo
            }
            PaintedPicture {
                id: photo
                image: album.mainPhoto ? main.image : face.photo
                crop: true
                radius: 34
                anchors.fill: parent
                anchors.margins: 14
                anchors.bottomMargin: 22
                RemotePicture {
                    id: main
                    address: album.mainPhoto
                    shownSize: 448
                    retries: 1
                }
            }
            Item {  // keeps the touch from the face's own way to the profile
                AvatarDisplayOnceComponent {
                    id: face
                    userId: player.userId
                    userName: player.name
                    avatarUrl: player.avatar
                    display: 2
                    origin: "PROFILE"
                }
            }
        }
        FriendButton {
            visible: !player.isOwn
            player: scene.person
            x: 44
            y: 548
            width: 476
            height: 112
        }
        PlayerDeeds {
            visible: !player.isOwn
            player: scene.person
            x: 66
            y: 690
            spacing: 70
        }
        PrimaryButton {
            objectName: "BTN_Edit"
            visible: player.isOwn
            text: Texts.get("PROFILE_EDIT")
            icon: "pencil-simple"
            x: 44
            y: 548
            width: 476
            height: 112
        }
        SecondaryButton {
            objectName: "BTN_AvatarBazaar"
            visible: player.isOwn
            text: Texts.get("PROFILE_WARDROBE")
            icon: "t-shirt"
            x: 44
            y: 684
            width: 476
            height: 112
        }
        Row {
            x: 564
            y: 36
            spacing: 20
            Fact {
                picture: "chip-gold"
                value: player.hasWallet ? Texts.amount(player.chips) : "…"
                name: Texts.get("PROFILE_CHIPS")
                width: 364
            }
            Fact {
                picture: "thumb"
                value: player.isRead ? Texts.shortAmount(player.likes) : "…"
                name: Texts.get("PROFILE_LIKES")
                width: 268
            }
            Fact {
                picture: "medal"
                value: Texts.get(player.reputation)
                name: Texts.get("PROFILE_REPUTATION")
                width: 440
            }
        }
        Scrollbar {
            view: lines
            visible: lines.contentHeight > lines.height
            x: 1666
            y: lines.y
            height: lines.height - 8
        }
        Flickable {  // a long text about oneself can be read to its end
            id: lines
            x: 572
            y: 186
            width: 1104
            height: 276
            contentHeight: told.height
            boundsBehavior: Flickable.StopAtBounds
            clip: true

            Column {
                id: told
                spacing: 6
                Repeater {
                    model: player.lines
                    Row {
                        id: line
                        required property var modelData
                        spacing: 20
                        Label {
                            text: Texts.get(line.modelData.key)
                            size: 32
                            color: Theme.mist
                            width: 260
                        }
                        Label {
                            text: line.modelData.text
                            size: 32
                            strong: false
                            width: 810
                            wrapMode: Text.Wrap
                            elide: Text.ElideNone
                        }
                    }
                }
                Label {
                    visible: player.isRead && !player.lines.length
                    text: Texts.get(player.isOwn ? "PROFILE_EMPTY_OWN" : "PROFILE_EMPTY", player.name)
                    size: 32
                    strong: false
                    color: Theme.mist
                    width: 1090
                    wrapMode: Text.WordWrap
                }
            }
        }
        Album {
            album: scene.pictures
            x: 564
            y: 488
            width: 1112
        }
    }
    readonly property AlbumController pictures: album
}
