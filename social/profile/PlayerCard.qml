import QtQuick
import engine
import shell
import social

// Who somebody is, and what can be done with them. The tail points at the face that was touched.
Item {
    id: card

    required property PlayerController player
    property string tail  // "left", "right" or ""
    property real tailY: 122

    width: 692
    height: player.isOwn ? 290 : 594

    MouseArea { anchors.fill: parent }
    Shadow {
        drop: 14
        opacity: 0.8
    }
    Picture {
        visible: card.tail
        name: "side-tail"
        width: 34
        height: 68
        mirror: card.tail === "left"
        x: card.tail === "right" ? parent.width - 5 : -29
        y: card.tailY
    }
    Plate {
        anchors.fill: parent
        radius: Theme.panelRadius
        lip: Theme.panelLip
        line: 4
        surface: Surfaces.night
    }
    UserAvatarPicture {
        player: card.player
        size: 208
        x: 28
        y: 28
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
        text: card.player.name
        size: 48
        raised: true
        x: 262
        y: 30
        width: 400
    }
    Row {
        visible: card.player.hasWallet
        x: 262
        y: 98
        spacing: 10
        Picture {
            name: "chip-gold"
            size: 46
        }
        Label {
            text: Texts.amount(card.player.chips)
            size: 38
            color: Theme.chips
        }
    }
    Row {
        visible: card.player.isRead
        x: 262
        y: 158
        spacing: 12
        Picture {
            id: thumb
            name: "thumb"
            size: 46
            UiParticles {
                id: burst
                anchors.centerIn: parent
                width: 1
                height: 1
                pictures: ["thumb", "sparkle"]
                size: 44
                life: 1
                speed: 620
                spread: 180
                gravity: 900
                spin: 200
            }
            SequentialAnimation {
                id: jump
                NumberAnimation {
                    target: thumb
                    property: "scale"
                    to: 1.6
                    duration: 140
                    easing.type: Easing.OutCubic
                }
                NumberAnimation {
                    target: thumb
                    property: "scale"
                    to: 1
                    duration: 320
                    easing.type: Easing.OutBack
                }
            }
            Connections {
                target: card.player
                function onLiked() {
                    burst.burst(16);
                    jump.restart();
                }
            }
        }
        Label {
            text: Texts.shortAmount(card.player.likes)
            size: 36
        }
        Label {
            text: Texts.get(card.player.reputation)
            size: 29
            strong: false
            color: Theme.mist
            width: 250
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FriendButton {
        visible: !card.player.isOwn
        player: card.player
        x: 32
        y: 262
        width: card.player.canVote ? 504 : 628
        height: 104
    }
    IconButton {
        objectName: "BTN_Like"
        isOnce: true
        visible: card.player.canVote
        icon: card.player.hasVoted ? "thumbs-down" : "thumbs-up"
        x: 560
        y: 262
        width: 100
        height: 104
    }
    Rectangle {
        visible: !card.player.isOwn
        x: 32
        y: 396
        width: parent.width - 64
        height: 3
        color: Theme.line
        opacity: 0.6
    }
    PlayerDeeds {
        visible: !card.player.isOwn
        player: card.player
        hasProfile: true
        x: 54
        y: 428
        spacing: 66
    }
}
