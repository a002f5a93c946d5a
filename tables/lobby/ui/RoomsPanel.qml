import QtQuick
import shell
import tables

// The rooms of a game over its lobby, and the way into a private one.
Item {
    id: view

    required property RoomsFlow flow

    MouseArea {
        anchors.fill: parent
        onClicked: cross.press()
    }
    Panel {
        paper: false
        title: Texts.get("ROOMS_BUTTON")
        width: 1276
        height: 1000
        anchors.centerIn: parent
        MouseArea { anchors.fill: parent }
        CloseButton {
            id: cross
            objectName: "BTN_CloseRooms"
            x: parent.width - 70
            y: -120 - 26
        }
        Spinner {
            visible: view.flow.isBusy
            anchors.centerIn: parent
        }
        Column {
            visible: view.flow.isFailed
            anchors.centerIn: parent
            spacing: 32
            Label {
                text: Texts.get("LOBBY_NO_ANSWER")
                color: Theme.cream
                anchors.horizontalCenter: parent.horizontalCenter
            }
            SecondaryButton {
                objectName: "BTN_ReadAgain"
                text: Texts.get("TRY_AGAIN")
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
        Flickable {
            x: 48
            y: 26
            width: 1180
            height: 690
            contentHeight: rows.height
            clip: true
            boundsBehavior: Flickable.DragOverBounds
            interactive: contentHeight > height
            Column {
                id: rows
                spacing: view.flow.rooms.length < 5 ? 23 : 14
                Repeater {
                    model: view.flow.rooms.length
                    RoomRow {
                        objectName: "BTN_Room"
                        room: view.flow.rooms[index]
                        onClicked: select(index)
                    }
                }
            }
        }
        SecondaryButton {
            objectName: "BTN_JoinPrivate"
            text: Texts.get("ROOMS_ENTER_PRIVATE")
            icon: "key"
            x: 48
            y: 742
            width: 578
        }
        PrimaryButton {
            objectName: "BTN_CreatePrivate"
            text: Texts.get("ROOMS_CREATE_PRIVATE")
            icon: "plus"
            lineIcon: true
            x: 650
            y: 742
            width: 578
        }
    }
}
