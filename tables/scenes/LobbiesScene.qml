import QtQuick
import engine
import shell
import portal
import tables

// The lobby of a table game, below the top bar.
Scene {
    id: scene
    level: Levels.place

    ChatCreatorAndDestroyerComponent {}
    LobbiesController { id: lobby }
    RoomsFlow { id: rooms }
    RoomCardsController { id: roomCards }

    readonly property bool isInRoom: rooms.page === RoomsFlow.Tables || rooms.page === RoomsFlow.NewTable

    Item {
        anchors.fill: parent
        visible: !scene.isInRoom

        Backdrop { calm: 0.35 }
        Lights {
            visible: !roomCards.isOn || roomCards.filters.length === 0  // which stand there
            y: 126
        }
        Picture {
            name: lobby.picture
            size: 210
            x: 36
            y: 236
        }
        Title {
            text: Texts.get(lobby.title)
            size: 60
            x: 16
            y: 456
            width: 246
            height: 80
            fontSizeMode: Text.Fit
            minimumPixelSize: 30
        }
        Pressable {  // beside a card that shows its back
            objectName: "BTN_TurnBack"
            anchors.fill: parent
            visible: lobby.turned >= 0
        }
        EdgeButton {
            objectName: "BTN_Rooms"
            visible: lobby.hasRooms
            text: Texts.get("ROOMS_BUTTON")
            icon: "door-open"
            x: 30
            y: 620
        }
        EdgeButton {
            objectName: "BTN_Tutorial"
            visible: lobby.hasTutorial
            text: Texts.get("RULES_KEY")
            icon: "graduation-cap"
            x: 30
            y: lobby.hasRooms ? 826 : 620
        }
        RoomCards {
            anchors.fill: parent
            visible: roomCards.isOn
            controller: roomCards
            seen: lobby.isSeen
            picture: lobby.picture
        }
        Row {
            id: cards
            readonly property real room: parent.width - 280 - 30
            scale: Math.min(1, room / width)  // four are smaller
            x: 280 + (room - width) / 2
            y: 246 + (parent.height - 1080) / 2
            spacing: 32
            Repeater {
                model: lobby.cards.length
                SeatingCard {
                    required property int index
                    seating: lobby.cards[index]
                    number: index
                    turned: lobby.turned === index
                    busy: !lobby.isReady || lobby.isSearching
                    seen: lobby.isSeen
                }
            }
        }
        Panel {
            visible: lobby.isBroken || roomCards.isFailed
            width: 780
            height: 330
            x: cards.x + (cards.width - width) / 2
            y: 469 + (parent.height - 1080) / 2
            Label {
                text: Texts.get("LOBBY_NO_ANSWER")
                y: 60
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
            }
            PrimaryButton {
                objectName: "BTN_Again"
                text: Texts.get("TRY_AGAIN")
                y: 150
                width: 420
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    RoomTables {
        anchors.fill: parent
        visible: scene.isInRoom
        flow: rooms
    }
    Rectangle {
        anchors.fill: parent
        visible: rooms.page !== RoomsFlow.None && rooms.page !== RoomsFlow.Tables
        color: Theme.dark
        opacity: Theme.popupShade
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
        }
    }
    RoomsPanel {
        anchors.fill: parent
        visible: rooms.page === RoomsFlow.Rooms
        flow: rooms
    }
    PrivateRoomPanel {
        anchors.fill: parent
        visible: rooms.page === RoomsFlow.Join || rooms.page === RoomsFlow.Create
        flow: rooms
    }
    NewTablePanel {
        anchors.fill: parent
        visible: rooms.page === RoomsFlow.NewTable
        flow: rooms
    }
    SearchingPlayers {
        anchors.fill: parent
        visible: lobby.isSearching
    }
    PlayerKickedPopup {}
}
