import QtQuick
import engine
import shell
import portal
import slots

// Who gets a gift, and which.
Scene {
    SlotsSendGiftsController { id: gifts }
    WideFrame {
        controller: gifts
        title: Texts.get("SLOTS_SEND_GIFTS")
        panelWidth: 1400
        panelHeight: 984
        besideName: "BTN_Close"

        Row {
            x: 50
            y: 24
            spacing: 16
            Tab {
                objectName: "BTN_Chips"
                text: Texts.get("SLOTS_GIFT_CHIPS")
                current: gifts.kind === 1
            }
            Tab {
                objectName: "BTN_FreeSpins"
                text: Texts.get("SLOTS_FREE")
                current: gifts.kind === 2
            }
        }
        Row {
            anchors.right: parent.right
            anchors.rightMargin: 50
            y: 24
            spacing: 16
            Tab {
                objectName: "BTN_All"
                text: Texts.get("SLOTS_ALL_FRIENDS")
                current: !gifts.onlyPlayers
            }
            Tab {
                objectName: "BTN_Players"
                text: Texts.get("SLOTS_WHO_PLAY")
                current: gifts.onlyPlayers
            }
        }
        Field {
            objectName: "FLD_Find"
            hint: Texts.get("INVITE_FIND")
            x: 50
            y: 124
            width: parent.width - 100
        }
        ScrollList {
            x: 50
            y: 240
            width: parent.width - 100
            height: 436
            rows: gifts.friends
            cellSize: 104
            spacing: 8
            delegate: Pressable {
                id: person
                required property int row
                required property var cell
                objectName: "BTN_Friend"
                isOnce: true
                enabled: cell.canGet
                onClicked: select(row)

                Plate {
                    anchors.fill: parent
                    radius: 32
                    lip: 6
                    line: person.cell.isChosen ? 5 : 3
                    surface: Surfaces.plaque
                    opacity: person.cell.canGet ? 1 : 0.5
                }
                PlayerPicture {
                    userName: person.cell.name
                    avatarUrl: person.cell.picture
                    size: 84
                    framed: person.cell.isChosen
                    opacity: person.cell.canGet ? 1 : 0.5
                    x: 14
                    y: 6
                }
                Label {
                    text: person.cell.name
                    size: 36
                    color: person.cell.canGet ? Theme.cream : Theme.mist
                    x: 118
                    width: 560
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    visible: !person.cell.canGet
                    text: Texts.get("SLOTS_HAD_ONE")
                    size: 30
                    strong: false
                    color: Theme.mist
                    horizontalAlignment: Text.AlignRight
                    width: 500
                    anchors.right: parent.right
                    anchors.rightMargin: 30
                    anchors.verticalCenter: parent.verticalCenter
                }
                Icon {
                    visible: person.cell.isChosen
                    name: "check-circle"
                    size: 56
                    color: Theme.turn
                    anchors.right: parent.right
                    anchors.rightMargin: 30
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
        Spinner {
            visible: !gifts.isRead
            x: (parent.width - width) / 2
            y: 400
        }
        PrimaryButton {
            objectName: "BTN_Send"
            text: Texts.get(gifts.chosen ? "SLOTS_SEND_TO" : "SLOTS_SEND_TO_ALL", gifts.receivers)
            enabled: gifts.receivers > 0 && !gifts.isBusy
            busy: gifts.isBusy
            width: 640
            height: 112
            x: (parent.width - width) / 2
            y: 708
        }
    }
}
