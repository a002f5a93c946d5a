import QtQuick
import shell
import social

// Who is in the room, in the chat's drawer: each with a friend's mark, and a letter to write.
Item {
    id: page

    SocialPanelPlayersController { id: controller }

    Field {
        id: filter
        objectName: "FLD_ChatPlayers"
        hint: Texts.get("CHAT_FIND_PLAYER")
        text: controller.wanted
        width: parent.width - search.width - 10
    }
    IconButton {
        id: search
        objectName: "BTN_FindChatPlayer"
        icon: "magnifying-glass"
        x: parent.width - width
    }
    ScrollList {
        y: filter.height + 14
        width: parent.width
        height: parent.height - y
        rows: controller.players
        cellSize: 96
        delegate: Pressable {
            id: player
            required property int row
            required property var cell

            objectName: "BTN_ChatPlayer"
            onClicked: select(row)
            Plate {
                anchors.fill: parent
                radius: 28
                lip: 5
                line: 2
                sink: player.down ? 4 : 0
                surface: Surface {
                    light: "#2C52A8"
                    dark: "#24468F"
                    rim: player.cell.IsFriend ? Theme.turn : "#3F66BC"
                    edge: Theme.hollow
                }
            }
            UserAvatar {
                userId: player.cell.Id
                userName: player.cell.Name
                avatarUrl: player.cell.Avatar
                display: 5
                origin: "PLAYERS"
                size: 70
                framed: false
                x: 12
                y: 10
            }
            Picture {
                visible: player.cell.IsFriend
                name: "friends"
                size: 34
                x: 58
                y: 52
            }
            Label {
                text: player.cell.Name
                size: 32
                x: 98
                width: parent.width - x - 92
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -3
            }
            Pressable {
                id: letter
                objectName: "BTN_ChatLetter"
                visible: !player.cell.IsMe
                width: 84
                height: parent.height
                anchors.right: parent.right
                onClicked: select(player.row)
                Picture {
                    name: "letter"
                    size: 50
                    scale: letter.down ? 0.86 : 1
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -3
                }
            }
        }
    }
}
