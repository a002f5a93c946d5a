import QtQuick
import engine
import shell
import portal
import tables
import social

// In a browser's window: the panel beside the game, with friends and players above the chat.
Scene {
    id: scene
    level: Levels.blocker

    ExtendedCanvasController { id: canvas }
    SocialPanelController { id: panel }
    ChatController { id: chat }
    ChatBanMessageComponent { id: ban }
    FriendsActivityController {
        id: friends
        isStanding: true
    }

    Item {
        id: strip

        readonly property real edge: width * canvas.rest

        width: scene.width * canvas.share
        height: parent.height
        x: scene.width - (canvas.isShown ? width : edge)
        Behavior on x {
            NumberAnimation {
                duration: 250
                easing.type: Easing.OutCubic
            }
        }

        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: Theme.deep }
                GradientStop { position: 1; color: Theme.night }
            }
            MouseArea {
                anchors.fill: parent
                onWheel: wheel => wheel.accepted = true
            }
        }
        Pressable {
            id: fold
            objectName: "BTN_FoldPanel"
            width: strip.edge
            height: 150
            anchors.verticalCenter: parent.verticalCenter
            Plate {
                anchors.fill: parent
                radius: Theme.buttonRadius
                line: Theme.rim
                surface: Surfaces.tool
            }
            Icon {
                name: canvas.isShown ? "caret-right" : "caret-left"
                size: 40
                anchors.centerIn: parent
            }
            FocusRing {
                control: fold
                radius: Theme.buttonRadius + 6
            }
        }
        Item {
            id: inside

            readonly property real head: panel.minigames ? (panel.areMinigamesOpen ? 110 + (width - 28) * 0.75 : 96) : 0
            readonly property real split: panel.hasChat ? head + (height - head) * 0.43 : height

            x: strip.edge
            width: strip.width - x
            height: parent.height

            Loader {
                active: panel.minigames
                source: panel.minigames
                width: parent.width
                height: inside.head
            }
            Item {
                id: lists
                objectName: "PanelLists"
                visible: panel.hasLists
                y: inside.head
                width: parent.width
                height: inside.split - y

                Row {
                    id: titles
                    spacing: 8
                    x: 14
                    y: 14
                    Repeater {
                        model: panel.hasPlayers ? ["FRIENDS", "CHAT_PLAYERS"] : ["FRIENDS"]
                        Tab {
                            required property int index
                            required property string modelData
                            objectName: "TAB_PanelLists"
                            text: Texts.get(modelData)
                            current: index === (panel.isListingPlayers ? 1 : 0)
                            width: panel.hasPlayers ? (inside.width - 36) / 2 : inside.width - 28
                            height: 72
                            onClicked: select(index)
                        }
                    }
                }
                ScrollList {
                    visible: !panel.isListingPlayers
                    x: 14
                    y: 98
                    width: parent.width - 28
                    height: parent.height - y
                    rows: friends.rows
                    cellSize: 112
                    spacing: 6
                    delegate: PanelFriend {}
                }
                Words {
                    visible: friends.isAlone && !panel.isListingPlayers
                    text: Texts.get("FRIENDS_NONE")
                    size: 30
                    color: Theme.mist
                    width: parent.width - 60
                    anchors.centerIn: parent
                }
                Loader {
                    active: panel.isListingPlayers
                    x: 14
                    y: 98
                    width: parent.width - 28
                    height: parent.height - y
                    sourceComponent: ChatPlayers {}
                }
            }
            GameButton {
                objectName: "BTN_OpenFriends"
                visible: !panel.hasLists
                text: Texts.get("FRIENDS")
                icon: "users"
                rank: "secondary"
                size: 34
                x: 14
                y: inside.head + 10
                width: parent.width - 28
                height: 84
            }
            Item {
                objectName: "PanelChat"
                visible: panel.hasChat
                y: panel.hasLists ? inside.split : inside.head + 104
                width: parent.width
                height: parent.height - y
                ChatDrawer {
                    chat: chat
                    ban: ban
                    isStanding: true
                    roomWidth: parent.width - 36
                    anchors.fill: parent
                }
            }
        }
    }
}
