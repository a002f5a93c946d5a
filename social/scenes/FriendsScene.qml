import QtQuick
import engine
import shell
import portal
import social

// All friends and requests, friends from Facebook, and those who are kept away.
Scene {
    FriendsDirector { id: friends }

    WideFrame {
        controller: friends
        title: Texts.get("BAR_FRIENDS")
        closeName: "BTN_ClosePopup"
        panelWidth: 1300
        panelHeight: 984

        Row {
            id: tabs

            readonly property var all: [["TAB_All", Texts.get("FRIENDS_ALL")], ["TAB_Facebook", "Facebook"],
                ["TAB_Blocked", Texts.get("FRIENDS_BLOCKED")]]

            x: 40
            y: 26
            spacing: 16
            Repeater {
                model: tabs.all
                Tab {
                    required property var modelData
                    required property int index
                    objectName: modelData[0]
                    visible: index !== FriendsDirector.FaceBookFriends || friends.hasFacebook
                    text: modelData[1]
                    current: index === friends.tab
                    width: 260
                }
            }
        }
        SecondaryButton {
            objectName: "BTN_AddFriend"
            visible: friends.tab === FriendsDirector.FriendsAndRequests && !friends.isAdding
            text: Texts.get("FRIENDS_ADD")
            icon: "user-plus"
            size: 34
            x: parent.width - width - 40
            y: 20
            width: Math.min(implicitWidth, 400)
            height: 92
        }
        SearchField {
            objectName: "FLD_Filter"
            visible: !friends.isAdding
            hint: Texts.get("INVITE_FIND")
            x: 40
            y: 132
            width: parent.width - 80
        }
        ScrollList {
            visible: !friends.isAdding
            x: 40
            y: 248
            width: parent.width - 80
            height: parent.height - y - 10
            rows: friends.rows
            cellSize: 112
            spacing: 8
            delegate: FriendsItem {}
        }
        Loader {
            active: friends.isReading
            anchors.centerIn: parent
            sourceComponent: Spinner {}
        }
        Column {
            visible: !friends.isAdding && !friends.isReading && !friends.rows.count
            y: 360
            width: parent.width
            spacing: Theme.gap
            Picture {
                name: "friends"
                size: 190
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Words {
                text: Texts.get(friends.isFiltered ? "FRIENDS_NOT_FOUND"
                    : friends.tab === FriendsDirector.Blacklist ? "FRIENDS_NOBODY_BLOCKED" : "FRIENDS_NONE")
                size: Theme.body
                color: Theme.mist
            }
        }
        Column {
            visible: friends.isAdding
            x: 190
            y: 250
            width: parent.width - 2 * x
            spacing: Theme.edge
            Words {
                text: Texts.get("FRIENDS_ADD_HOW")
                color: Theme.mist
            }
            Field {
                objectName: "FLD_NewFriend"
                hint: Texts.get("FRIENDS_ADD_NAME")
                text: friends.newName
                width: parent.width
                onVisibleChanged: if (visible) offer()
            }
            Row {
                spacing: Theme.tileGap
                QuietButton {
                    objectName: "BTN_CancelRequest"
                    text: Texts.get("CANCEL")
                    width: 444
                    height: 112
                }
                PrimaryButton {
                    objectName: "BTN_RequestFriendship"
                    text: Texts.get("FRIENDS_ASK")
                    enabled: friends.newName
                    busy: friends.isSending
                    width: 444
                    height: 112
                }
            }
        }
    }
}
