import QtQuick
import shell
import bingo

// What else there is in a room: it unfolds above the bar. A touch anywhere else folds it again.
CloseArea {
    id: menu

    required property BingoCompanion companion
    required property BingoRoomController controller

    objectName: "BTN_BesideMore"
    open: controller.isMenuOpen
    enabled: open
    visible: plate.opacity > 0

    MouseArea {  // nothing below it has a tip
        anchors.fill: parent
        acceptedButtons: Qt.NoButton
        hoverEnabled: true
    }
    Item {
        id: plate
        x: (parent.width - 1920) / 2 + 852
        y: parent.height - 140 - height - 12
        width: 1036
        height: 462
        opacity: menu.open ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
        transform: Translate {
            y: menu.open ? 0 : 40
            Behavior on y { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }
        }

        Shadow { drop: 10 }
        Plate {
            anchors.fill: parent
            radius: 44
            line: 5
            surface: Surfaces.night
        }
        MouseArea { anchors.fill: parent }
        HoverHandler {
            onHoveredChanged: menu.controller.isMenuPointed = hovered
        }
        Grid {
            anchors.centerIn: parent
            columns: 3
            spacing: 16

            component Way: Pressable {
                id: way
                property string picture
                property string icon
                property string text
                property string badge
                width: 326
                height: 130
                Plate {
                    anchors.fill: parent
                    radius: Theme.buttonRadius
                    lip: Theme.buttonLip
                    line: Theme.rim
                    sink: way.sink
                    surface: Surfaces.tool
                }
                Picture {
                    visible: way.picture
                    name: way.picture
                    width: 88
                    height: 88
                    fillMode: Image.PreserveAspectFit
                    x: 16
                    y: 16 + way.sink
                }
                Icon {
                    visible: way.icon
                    name: way.icon
                    size: 64
                    x: 28
                    y: 28 + way.sink
                }
                Label {
                    text: way.text
                    size: 34
                    color: Theme.cream
                    x: 116
                    y: 14 + way.sink
                    width: parent.width - x - 14
                    height: 92
                    wrapMode: Text.WordWrap
                    maximumLineCount: 2
                    lineHeight: 0.9
                    fontSizeMode: Text.Fit
                    verticalAlignment: Text.AlignVCenter
                }
                Badge {
                    text: way.badge
                    anchors.right: parent.right
                    anchors.rightMargin: -6
                    y: -12
                }
                FocusRing {
                    control: way
                    radius: Theme.buttonRadius + 8
                }
            }
            Way {
                objectName: "BTN_News"
                picture: "letter"
                text: Texts.get("BINGO_NEWS")
                badge: menu.companion.unreadNews || ""
            }
            Way {
                objectName: "BTN_Albums"
                picture: "albums"
                text: Texts.get("BINGO_ALBUM")
                badge: menu.companion.fullAlbums || ""
            }
            Way {
                objectName: "BTN_Gems"
                picture: "jewel-red"
                text: Texts.get("BINGO_GEMS")
                badge: menu.companion.cardsForGems || ""
            }
            Way {
                objectName: "BTN_GiveCards"
                picture: "gift"
                text: Texts.get("BINGO_GIVE_CARDS")
            }
            Way {
                objectName: "BTN_AskForCards"
                picture: "cards-few"
                text: Texts.get("BINGO_ASK_FOR_CARDS")
            }
            Way {
                objectName: "BTN_Offer"
                picture: "pack-3"
                text: Texts.get("BINGO_OFFER")
            }
            Way {
                objectName: "BTN_SmallGames"
                picture: "slots"
                text: Texts.get("BINGO_SMALL_GAMES")
            }
            Way {
                objectName: "BTN_Rooms"
                visible: !menu.controller.isTaught
                icon: "door-open"
                text: Texts.get("HUD_ROOMS")
            }
            Way {
                objectName: "BTN_BingoSettings"
                icon: "sliders-horizontal"
                text: Texts.get("BINGO_SETTINGS")
            }
        }
    }
}
