import QtQuick
import shell
import social

// A row of the friends screen: a heading, or somebody with what can be done.
Item {
    id: place

    required property int row
    required property var cell

    readonly property int kind: cell.kind
    readonly property bool isRequest: kind === FriendsDirector.Request

    Row {
        visible: place.kind === FriendsDirector.Header
        spacing: 16
        x: 8
        height: parent.height
        Label {
            text: Texts.get(place.cell.title)
            size: 32
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
        Flat {
            width: Math.max(height, number.implicitWidth + 24)
            height: 40
            color: Qt.alpha(Theme.dark, 0.45)
            anchors.verticalCenter: parent.verticalCenter
            Label {
                id: number
                text: place.cell.count
                size: 28
                anchors.centerIn: parent
            }
        }
    }
    Loader {
        anchors.fill: parent
        active: place.kind !== FriendsDirector.Header
        sourceComponent: PersonRow {
            userId: place.cell.id
            name: place.cell.name
            avatarUrl: place.cell.avatar
            bright: place.isRequest
            line: {
                if (place.isRequest)
                    return Texts.get("FRIEND_REQUEST");
                if (place.kind === FriendsDirector.SentRequest)
                    return Texts.get("FRIEND_REQUEST_WAITS");
                if (place.kind !== FriendsDirector.Friend)
                    return "";
                return place.cell.where || Texts.get(place.cell.presence ? "INVITE_IN_LOBBY" : "FRIEND_AWAY");
            }
            presence: place.cell.presence
            enabled: !place.cell.isBusy
            RoundDeed {
                objectName: "IMG_Outline"
                icon: "user-circle"
                size: 84
                onClicked: select(place.row)
            }
            RoundDeed {
                objectName: "BTN_Message"
                visible: place.kind === FriendsDirector.Friend
                icon: "envelope-simple"
                size: 84
                onClicked: select(place.row)
            }
            RoundDeed {
                objectName: "BTN_Delete"
                visible: place.kind === FriendsDirector.Friend
                icon: "user-minus"
                size: 84
                onClicked: select(place.row)
            }
            RoundDeed {
                objectName: "BTN_Decline"
                visible: place.isRequest
                icon: "x"
                kind: "no"
                size: 84
                onClicked: select(place.row)
            }
            RoundDeed {
                objectName: "BTN_Accept"
                visible: place.isRequest
                icon: "check"
                kind: "yes"
                size: 84
                onClicked: select(place.row)
            }
            GameButton {
                objectName: "BTN_RemoveBlacklist"
                visible: place.kind === FriendsDirector.Blocked
                text: Texts.get("LOBBY_REMOVE_BLACKLIST")
                rank: "quiet"
                size: 32
                width: 330
                height: 88
                onClicked: select(place.row)
            }
        }
    }
}
