import QtQuick
import engine
import shell
import portal
import social

// A player's sheet in the panel beside the game.
Scene {
    id: scene
    level: Levels.blocker

    SocialPanelProfileController { id: player }

    Item {
        id: place
        x: player.place.x
        y: player.place.y
        width: player.place.width
        height: player.place.height
        clip: true

        Showeable {
            controller: player
            onBack: close.press()

            Item {
                id: sheet

                readonly property int inner: width - 36

                width: place.width
                height: player.isOwn ? 164 : 374
                anchors.bottom: parent.bottom

                Plate {
                    anchors.fill: parent
                    anchors.margins: 6
                    radius: 36
                    lip: 8
                    line: 4
                    surface: Surfaces.night
                }
                UserAvatarPicture {
                    player: scene.person
                    size: 116
                    x: 22
                    y: 22
                    Control {
                        id: face
                        objectName: "BTN_ShowProfile"
                        anchors.fill: parent
                        MouseArea {
                            anchors.fill: parent
                            cursorShape: Qt.PointingHandCursor
                            onClicked: face.press()
                        }
                    }
                }
                Label {
                    text: player.name
                    size: 34
                    x: 154
                    y: 26
                    width: close.x - x - 8
                }
                Row {
                    visible: player.isRead
                    x: 154
                    y: 86
                    spacing: 8
                    Picture {
                        visible: player.hasWallet
                        name: "chip-gold"
                        size: 36
                    }
                    Label {
                        visible: player.hasWallet
                        text: Texts.shortAmount(player.chips)
                        size: 30
                        color: Theme.chips
                    }
                    Picture {
                        name: "thumb"
                        size: 36
                    }
                    Label {
                        text: Texts.shortAmount(player.likes)
                        size: 30
                    }
                }
                IconButton {
                    id: close
                    objectName: "BTN_Close"
                    icon: "x"
                    lineIcon: true
                    width: 60
                    height: 60
                    x: parent.width - width - 16
                    y: 16
                }
                FriendButton {
                    visible: !player.isOwn
                    player: scene.person
                    x: 20
                    y: 156
                    width: parent.width - 40
                    height: 92
                }
                Row {
                    visible: !player.isOwn
                    spacing: (sheet.inner - 4 * 82) / 3
                    x: 18
                    y: 264
                    RoundDeed {
                        objectName: "BTN_SendMessage"
                        icon: "envelope-simple"
                        size: 82
                    }
                    RoundDeed {
                        objectName: "BTN_Like"
                        isOnce: true
                        enabled: player.canVote
                        icon: player.hasVoted ? "thumbs-down" : "thumbs-up"
                        size: 82
                    }
                    RoundDeed {
                        objectName: player.isMuted ? "BTN_Unmute" : "BTN_Mute"
                        icon: player.isMuted ? "speaker-high" : "speaker-slash"
                        kind: player.isMuted ? "on" : ""
                        size: 82
                    }
                    RoundDeed {
                        objectName: "BTN_Report"
                        icon: "flag"
                        size: 82
                    }
                }
            }
        }
    }
    readonly property PlayerController person: player
}
