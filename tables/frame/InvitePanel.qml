import QtQuick
import shell
import tables

// Friends who could take a free seat: what they play now, and a button for each.
Curtain {
    id: curtain

    readonly property alias list: invites
    readonly property alias isOpen: invites.isOpen
    readonly property alias position: invites.position
    readonly property alias told: invites.told
    readonly property alias toldPosition: invites.toldPosition

    open: invites.isOpen
    onOpenChanged: if (open) filter.text = ""  // the list begins with everybody
    onBack: panel.close()

    InGameInviteListController { id: invites }
    Panel {
        id: panel
        title: Texts.get("FRIENDS_ONLINE_LIST")
        paper: false
        closable: true
        width: 1040
        height: 912
        anchors.centerIn: parent

        Field {
            id: filter
            objectName: "FLD_Friend"
            hint: Texts.get("INVITE_FIND")
            x: 40
            y: 26
            width: 960
        }
        Label {
            visible: invites.isEmpty
            text: Texts.get("INVITE_NOBODY")
            strong: false
            color: Theme.mist
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
            width: 800
            anchors.centerIn: parent
        }
        ScrollList {
            x: 40
            y: 144
            width: 960
            height: parent.height - 174
            rows: invites.friends
            cellSize: 112
            delegate: Item {
                id: row
                required property int row
                required property var cell

                Plate {
                    anchors.fill: parent
                    radius: 32
                    lip: 6
                    line: 3
                    surface: Surfaces.plaque
                }
                UserAvatar {
                    userId: row.cell.UserId
                    userName: row.cell.Username
                    avatarUrl: row.cell.PictureUrl
                    display: 5
                    size: 92
                    framed: false
                    x: 16
                    y: 7
                }
                Label {
                    text: row.cell.Username
                    size: 38
                    x: 126
                    y: 12
                    width: parent.width - 420
                }
                Label {
                    text: row.cell.Playing ? row.cell.Playing : Texts.get("INVITE_IN_LOBBY")
                    size: 29
                    strong: false
                    color: Theme.mist
                    x: 126
                    y: 60
                    width: parent.width - 420
                }
                GameButton {
                    id: deed
                    objectName: "BTN_InviteFriend"
                    text: Texts.get("INVITE_FRIEND")
                    rank: row.row === 0 ? "primary" : "secondary"
                    size: 36
                    width: 250
                    height: 88
                    x: parent.width - width - 16
                    y: 8
                    onClicked: select(row.row)
                }
            }
        }
        Pill {  // the seat that tells it otherwise lies below the veil
            visible: invites.isOpen && Boolean(invites.told)
            text: invites.told ? Texts.get(invites.told) : ""
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height - height - 40
        }
    }
}
