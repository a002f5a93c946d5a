import QtQuick
import engine
import shell
import portal
import tables

// The tables of a room that was a card in the lobby.
Scene {
    level: Levels.place

    ChooseTableController { id: controller }
    AvatarOptionsController { id: options }

    Backdrop { calm: 0.5 }
    MouseArea { anchors.fill: parent }
    Row {
        x: 44
        y: 150
        spacing: 24
        IconButton {
            objectName: "BTN_BackToRooms"
            icon: "caret-left"
        }
        Title {
            text: Texts.get("ROOM_TABLES")
            size: 60
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    GameButton {
        objectName: "BTN_OpenTable"
        rank: controller.canPay ? "primary" : "secondary"
        text: Texts.get("CREATE_TABLE")
        icon: "plus"
        lineIcon: true
        enabled: !controller.isBusy
        x: parent.width - width - 44
        y: 146
    }
    Flickable {
        id: list
        x: 44
        y: 266
        width: parent.width - 88
        height: parent.height - y
        contentHeight: rows.height + 40
        clip: true
        boundsBehavior: Flickable.DragOverBounds
        Column {
            id: rows
            spacing: 24
            Repeater {
                model: controller.tables.length
                Item {
                    id: table
                    required property int index
                    readonly property var one: controller.tables[index] ?? ({ seats: [] })
                    width: list.width
                    height: 210
                    Plate {
                        anchors.fill: parent
                        radius: 38
                        lip: 9
                        line: 4
                        surface: table.one.canWatch ? Surfaces.night : Surfaces.off
                    }
                    Label {
                        text: Texts.get("LOBBY_TABLE_NAME", table.one.name || table.index + 1)
                        size: 36
                        raised: true
                        x: 30
                        y: 14
                    }
                    Row {
                        x: 28
                        y: 72
                        spacing: 14
                        Repeater {
                            model: table.one.seats.length
                            Pressable {
                                id: chair
                                required property int index
                                readonly property var seat: table.one.seats[index] ?? ({})
                                objectName: "BTN_Chair"
                                width: 112
                                height: 118
                                onClicked: select(table.index, index)
                                Face {
                                    visible: Boolean(chair.seat.id)
                                    face: chair.seat
                                    size: 112
                                    framed: false
                                }
                                Flat {
                                    visible: !Boolean(chair.seat.id)
                                    width: 112
                                    height: 112
                                    color: Theme.success
                                    line: 5
                                    borderColor: "#8FE8BB"
                                    Icon {
                                        name: "plus"
                                        line: true
                                        size: 56
                                        anchors.centerIn: parent
                                    }
                                }
                            }
                        }
                    }
                    GameButton {
                        objectName: "BTN_SitDown"
                        rank: "secondary"
                        text: Texts.get("PLAY")
                        enabled: table.one.canPlay && !controller.isBusy
                        x: parent.width - 532
                        y: 76
                        width: 240
                        onClicked: select(table.index)
                    }
                    GameButton {
                        objectName: "BTN_WatchTable"
                        rank: "quiet"
                        text: Texts.get("TABLE_WATCH")
                        enabled: table.one.canWatch && !controller.isBusy
                        x: parent.width - 272
                        y: 76
                        width: 240
                        onClicked: select(table.index)
                    }
                }
            }
        }
    }
    Spinner {
        visible: controller.isBusy
        size: 96
        anchors.centerIn: parent
    }
    CloseArea {
        objectName: "BTN_CloseMenu"
        anchors.fill: parent
        visible: options.isShown
        AvatarMenu {
            controller: options
            anchors.centerIn: parent
        }
    }
}
