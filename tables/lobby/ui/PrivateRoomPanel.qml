import QtQuick
import shell
import tables

// A room of one's own: its name and password open it to friends.
Item {
    id: view

    required property RoomsFlow flow
    readonly property bool isJoin: flow.page === RoomsFlow.Join

    onVisibleChanged: {
        roomName.text = "";
        password.text = "";
        if (visible)
            roomName.forceActiveFocus();
    }

    Panel {
        title: view.isJoin ? Texts.get("ROOMS_ENTER_PRIVATE") : Texts.get("ROOMS_CREATE_PRIVATE")
        width: 900
        height: 760
        anchors.centerIn: parent
        Column {
            x: 70
            y: 48
            spacing: 24
            Label {
                text: Texts.get("ROOM_NAME")
                color: Theme.ink
            }
            Field {
                id: roomName
                objectName: "FLD_RoomName"
                hint: Texts.get("ROOM_NAME_HINT")
                maximumLength: 15
                width: 760
            }
            Label {
                text: Texts.get("ROOM_PASSWORD")
                color: Theme.ink
            }
            Field {
                id: password
                objectName: "FLD_RoomPassword"
                kind: "secret"
                hint: Texts.get("ROOM_PASSWORD_HINT")
                maximumLength: 15
                width: 760
            }
            Row {
                spacing: 24
                topPadding: 16
                GameButton {
                    objectName: "BTN_Back"
                    rank: "quiet"
                    text: Texts.get("CANCEL")
                    width: 340
                }
                PrimaryButton {
                    objectName: "BTN_EnterPrivate"
                    text: view.isJoin ? Texts.get("JOIN") : Texts.get("CREATE")
                    enabled: view.flow.isNameRight
                    busy: view.flow.isBusy
                    width: 396
                }
            }
        }
    }
}
