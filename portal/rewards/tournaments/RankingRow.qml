import QtQuick
import shell

// A player's place in a ranking. The player's own is lit.
Flat {
    id: row

    required property var player

    height: 88
    radius: Theme.gap
    color: player.isMe ? Theme.sky : Theme.choice

    Label {
        text: row.player.position
        size: Theme.action
        color: row.player.position <= 3 ? Theme.gold : Theme.cream
        x: Theme.inside
        width: 84
        horizontalAlignment: Text.AlignHCenter
        anchors.verticalCenter: parent.verticalCenter
    }
    UserAvatar {
        userId: row.player.id
        userName: row.player.name
        looksUp: true
        tint: Surfaces.hue(row.player.hue).dark
        size: 72
        framed: row.player.position <= 3
        x: 104
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        text: row.player.name
        x: 194
        width: parent.width - x - chips.width - 2 * Theme.gap
        anchors.verticalCenter: parent.verticalCenter
    }
    Row {
        id: chips
        spacing: Theme.inside
        anchors.right: parent.right
        anchors.rightMargin: Theme.gap
        anchors.verticalCenter: parent.verticalCenter
        Label {
            text: row.player.chips
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
        Picture {
            name: "chip-gold"
            size: 40
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
