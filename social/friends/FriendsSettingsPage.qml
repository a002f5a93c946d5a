import QtQuick
import shell
import social

// How friends see the player, and what the player hears of them.
Column {
    id: page

    required property FriendsActivityController friends

    spacing: 16

    component Setting: Item {
        id: choice

        property string name
        property string title
        property string text
        property bool on: false

        width: page.width
        height: 156

        Plate {
            anchors.fill: parent
            radius: 32
            lip: 6
            line: 3
            surface: People.plain
        }
        Label {
            text: choice.title
            size: 38
            x: 32
            y: 20
            width: parent.width - 230
        }
        Label {
            text: choice.text
            size: 29
            strong: false
            color: Theme.mist
            x: 32
            y: 70
            width: parent.width - 230
            height: 78
            wrapMode: Text.WordWrap
        }
        Toggle {
            objectName: choice.name
            on: choice.on
            anchors.right: parent.right
            anchors.rightMargin: 32
            anchors.verticalCenter: parent.verticalCenter
            anchors.verticalCenterOffset: -3
        }
    }

    Setting {
        name: "TGL_InvisibleModeToggle"
        title: Texts.get("FRIENDS_INVISIBLE")
        text: Texts.get("FRIENDS_INVISIBLE_TEXT")
        on: page.friends.isInvisible
    }
    Setting {
        name: "TGL_BubblesToggle"
        title: Texts.get("FRIENDS_BUBBLES")
        text: Texts.get("FRIENDS_BUBBLES_TEXT")
        on: page.friends.showsBubbles
    }
    Setting {
        name: "TGL_NotificationsToggle"
        title: Texts.get("FRIENDS_NOTIFICATIONS")
        text: Texts.get("FRIENDS_NOTIFICATIONS_TEXT")
        on: page.friends.showsNotifications
    }
}
