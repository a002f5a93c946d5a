import QtQuick
import shell
import social

// Asks for friendship: by name, or somebody whom the player has met or knows from elsewhere.
Flickable {
    id: page

    required property FriendsActivityController friends

    contentHeight: column.height + Theme.gap
    boundsBehavior: Flickable.StopAtBounds
    clip: true

    component Candidates: Column {
        id: list

        property string title
        property var people: []
        property string deed
        property var lineOf: () => ""

        visible: people.length > 0
        width: column.width
        spacing: 8
        Label {
            text: list.title
            size: 32
            color: Theme.chips
            x: 8
            height: 56
            verticalAlignment: Text.AlignVCenter
        }
        Repeater {
            model: list.people
            PersonRow {
                id: person
                required property var modelData
                required property int index
                width: column.width
                userId: modelData.id
                name: modelData.name
                avatarUrl: modelData.avatar
                looksUp: true
                line: list.lineOf(modelData)
                RoundDeed {
                    objectName: list.deed
                    icon: "user-plus"
                    size: 84
                    enabled: !page.friends.isAsking
                    onClicked: select(person.index)
                }
            }
        }
    }

    Column {
        id: column
        width: page.width
        spacing: Theme.gap

        Label {
            text: Texts.get("FRIENDS_ADD_HOW")
            strong: false
            color: Theme.mist
            width: parent.width
            wrapMode: Text.WordWrap
        }
        Row {
            spacing: 20
            Field {
                objectName: "FLD_FriendName"
                hint: Texts.get("FRIENDS_ADD_NAME")
                text: page.friends.wanted
                Component.onCompleted: offer()
                width: column.width - send.width - parent.spacing
            }
            PrimaryButton {
                id: send
                objectName: "BTN_SendRequest"
                text: Texts.get("FRIENDS_ASK")
                size: 36
                width: 230
                height: Theme.control
                enabled: page.friends.wanted
                busy: page.friends.isAsking
            }
        }
        Column {
            visible: !page.friends.met.length && !page.friends.facebook.length
            width: parent.width
            topPadding: 70
            spacing: Theme.gap
            Picture {
                name: "friends"
                size: 180
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Words {
                text: Texts.get("FRIENDS_MET_NOBODY")
                color: Theme.mist
            }
        }
        Candidates {
            title: Texts.get("FRIENDS_MET")
            people: page.friends.met
            deed: "BTN_AddMet"
            lineOf: one => one.game ? one.game + " · " + one.when : one.when
        }
        Candidates {
            title: Texts.get("FRIENDS_FACEBOOK")
            people: page.friends.facebook
            deed: "BTN_AddFacebookFriend"
        }
    }
}
