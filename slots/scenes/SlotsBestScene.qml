import QtQuick
import engine
import shell
import portal
import slots

Scene {
    SlotsBestController { id: best }
    WideFrame {
        controller: best
        title: Texts.get("SLOTS_BEST")
        panelWidth: 1300
        panelHeight: 984
        besideName: "BTN_Close"

        Row {
            id: tabs
            visible: best.hasFriends
            anchors.horizontalCenter: parent.horizontalCenter
            y: 24
            spacing: 16
            Tab {
                objectName: "BTN_All"
                text: Texts.get("SLOTS_EVERYBODY")
                current: !best.isFriends
            }
            Tab {
                objectName: "BTN_Friends"
                text: Texts.get("SLOTS_FRIENDS")
                current: best.isFriends
            }
        }
        ScrollList {
            x: 50
            y: tabs.visible ? 128 : 28
            width: parent.width - 100
            height: (invite.visible ? 696 : 830) - y
            rows: best.players
            cellSize: 116
            spacing: 8
            delegate: Item {
                id: player
                required property int row
                required property var cell

                Plate {
                    anchors.fill: parent
                    radius: 32
                    lip: 6
                    line: player.cell.isMine ? 5 : 3
                    surface: player.cell.place === 1 ? leader : Surfaces.plaque
                    Surface {
                        id: leader
                        light: "#7A4AE0"
                        dark: "#42208E"
                        rim: Theme.gold
                        edge: "#200A52"
                    }
                }
                Label {
                    text: player.cell.place
                    size: 44
                    color: player.cell.place === 1 ? Theme.chips : Theme.cream
                    x: 16
                    width: 90
                    horizontalAlignment: Text.AlignHCenter
                    anchors.verticalCenter: parent.verticalCenter
                }
                PlayerPicture {
                    userName: player.cell.name
                    avatarUrl: player.cell.picture
                    size: 92
                    framed: player.cell.place === 1
                    x: 116
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: player.cell.name
                    size: 38
                    color: player.cell.isMine ? Theme.chips : Theme.cream
                    x: 230
                    width: 500
                    anchors.verticalCenter: parent.verticalCenter
                }
                Picture {
                    name: "star"
                    size: 56
                    x: player.cell.canGetGift ? 760 : parent.width - 156
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: player.cell.level
                    size: 42
                    color: Theme.chips
                    x: player.cell.canGetGift ? 826 : parent.width - 90
                    anchors.verticalCenter: parent.verticalCenter
                }
                SecondaryButton {
                    objectName: "BTN_GiveChips"
                    visible: player.cell.canGetGift
                    text: Texts.get("SLOTS_GIVE")
                    size: 34
                    width: 220
                    height: 84
                    x: parent.width - width - 16
                    y: 12
                    onClicked: select(player.row)
                }
            }
        }
        SecondaryButton {
            id: invite
            objectName: "BTN_Invite"
            visible: best.isFriends
            text: Texts.get("SLOTS_INVITE")
            icon: "user-plus"
            width: 620
            height: 104
            x: (parent.width - width) / 2
            y: 716
        }
        Spinner {
            visible: !best.isRead
            anchors.centerIn: parent
        }
    }
}
