import QtQuick
import engine
import shell
import portal
import social

// Friends, as a sheet that hangs below the top bar at the right edge.
Scene {
    id: scene

    level: Levels.bar

    FriendsActivityController { id: friends }

    readonly property int barHeight: 128

    Control {  // beside the sheet, but not over the top bar: its button closes the sheet, too
        id: outside
        objectName: "BTN_OutsideFriends"
        y: scene.barHeight
        width: parent.width
        height: parent.height - y
        visible: shade.opacity > 0
        Rectangle {
            id: shade
            anchors.fill: parent
            color: Theme.dark
            opacity: friends.isShowing ? 0.5 : 0
            Behavior on opacity {
                NumberAnimation { duration: 250 }
            }
        }
        MouseArea {
            anchors.fill: parent
            enabled: friends.isShowing
            hoverEnabled: true
            onWheel: wheel => wheel.accepted = true
            onClicked: outside.press()
        }
    }
    KeyFence {
        anchors.fill: parent
        visible: sheet.x < scene.width
        closed: friends.isShowing
        onBack: friends.page === FriendsActivityController.Friends ? outside.press() : back.clicked()

        Item {
            id: sheet

            readonly property int inner: 804
            readonly property real rest: parent.width - width - Math.max(18, Fit.right)

            width: 868
            height: parent.height - y
            x: friends.isShowing ? rest : parent.width + 20
            y: 138
            Behavior on x {
                NumberAnimation {
                    duration: 250
                    easing.type: Easing.OutCubic
                }
            }

            MouseArea {
                anchors.fill: parent
                onWheel: wheel => wheel.accepted = true
            }
            Shadow {
                drop: 14
                opacity: 0.8
            }
            Plate {
                width: parent.width
                height: parent.height + 60
                radius: Theme.panelRadius
                line: 4
                surface: Surfaces.night
            }
            Picture {
                visible: friends.tail > sheet.rest + 60
                name: "sheet-tail"
                width: 64
                height: 32
                x: friends.tail - sheet.rest - 32
                y: -28
            }
            Row {
                visible: friends.page === FriendsActivityController.Friends
                x: 32
                y: 28
                spacing: 20
                SearchField {
                    objectName: "FLD_FindFriend"
                    hint: Texts.get("INVITE_FIND")
                    text: friends.filter
                    width: sheet.inner - 2 * (Theme.control + parent.spacing)
                }
                IconButton {
                    objectName: "BTN_AddFriendPage"
                    icon: "user-plus"
                }
                IconButton {
                    objectName: "BTN_FriendsSettings"
                    icon: "gear"
                }
            }
            Row {
                visible: friends.page !== FriendsActivityController.Friends
                x: 32
                y: 28
                spacing: 24
                IconButton {
                    id: back
                    objectName: "BTN_Back"
                    icon: "caret-left"
                }
                Title {
                    text: Texts.get(friends.page === FriendsActivityController.Settings ? "FRIENDS_SETTINGS"
                        : "FRIENDS_ADD")
                    width: sheet.inner - 120
                    horizontalAlignment: Text.AlignLeft
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            ScrollList {
                visible: friends.page === FriendsActivityController.Friends
                x: 32
                y: 138
                width: sheet.inner
                height: parent.height - y - Theme.inside
                rows: friends.rows
                cellSize: 112
                spacing: 8
                delegate: FriendRow {}
            }
            Words {
                visible: friends.isNotFound && !friends.isAlone && friends.page === FriendsActivityController.Friends
                text: Texts.get("FRIENDS_NOT_FOUND")
                size: Theme.body
                color: Theme.mist
                x: 32
                y: 330
                width: sheet.inner
            }
            Column {
                visible: friends.isAlone && friends.page === FriendsActivityController.Friends
                x: 32
                y: 330
                width: sheet.inner
                spacing: Theme.gap
                Picture {
                    name: "friends"
                    size: 180
                    anchors.horizontalCenter: parent.horizontalCenter
                }
                Words {
                    text: Texts.get("FRIENDS_NONE")
                    size: Theme.body
                    color: Theme.mist
                }
                PrimaryButton {
                    objectName: "BTN_AddFirstFriend"
                    text: Texts.get("FRIENDS_ADD")
                    icon: "user-plus"
                    anchors.horizontalCenter: parent.horizontalCenter
                }
            }
            Loader {
                active: friends.page === FriendsActivityController.AddFriend
                x: 32
                y: 150
                width: sheet.inner
                height: parent.height - y
                sourceComponent: AddFriendPage { friends: scene.activity }
            }
            Loader {
                active: friends.page === FriendsActivityController.Settings
                x: 32
                y: 160
                width: sheet.inner
                sourceComponent: FriendsSettingsPage { friends: scene.activity }
            }
        }
    }
    readonly property FriendsActivityController activity: friends
}
