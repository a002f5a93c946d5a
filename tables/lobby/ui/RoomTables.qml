import QtQuick
import shell
import tables

// The tables of a room below the top bar, in two columns, three on wider screens. The first cell makes a new one.
Item {
    id: view

    required property RoomsFlow flow

    readonly property var tables: flow.tables
    readonly property int columns: width / height > 1.78 + 0.01 ? 3 : 2
    readonly property int firstFree: tables.findIndex(table => table.action === "PLAY" && !table.isDear)
    readonly property real fitting: columns === 3 ? (width - 88 - 56) / 3 / 902 : 1

    Backdrop { calm: 0.5 }
    MouseArea { anchors.fill: parent }
    Row {
        x: 44
        y: 150
        spacing: 24
        IconButton {
            objectName: "BTN_Back"
            icon: "caret-left"
        }
        Picture {
            visible: view.flow.room.isVip ?? false
            name: "crown"
            size: 84
            anchors.verticalCenter: parent.verticalCenter
        }
        Title {
            text: Texts.getOr(view.flow.room.title ?? "", view.flow.room.name ?? "")
            size: 60
            anchors.verticalCenter: parent.verticalCenter
        }
        Pill {
            text: Texts.amount(view.flow.room.players ?? 0)
            icon: "users"
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Flickable {
        id: list
        x: 44
        y: 262
        width: parent.width - 84
        height: parent.height - y
        contentHeight: grid.height * view.fitting + 32
        interactive: contentHeight > height
        clip: true
        boundsBehavior: Flickable.DragOverBounds
        Grid {
            id: grid
            columns: view.columns
            columnSpacing: 28 / view.fitting
            rowSpacing: 28
            scale: view.fitting
            transformOrigin: Item.TopLeft
            Pressable {
                id: create
                objectName: "BTN_NewTable"
                width: 902
                height: 236
                Flat {
                    anchors.fill: parent
                    radius: 38
                    color: Qt.alpha(Theme.deep, create.down ? 0.9 : 0.7)
                    line: 5
                    borderColor: Theme.gold
                }
                Row {
                    anchors.centerIn: parent
                    spacing: 28
                    Flat {
                        width: 116
                        height: 116
                        color: Theme.gold
                        line: 5
                        borderColor: "#FFEDB8"
                        Icon {
                            name: "plus"
                            line: true
                            size: 70
                            color: Theme.ink
                            anchors.centerIn: parent
                        }
                    }
                    Label {
                        text: Texts.get("CREATE_TABLE")
                        size: 46
                        raised: true
                        color: Theme.cream
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
            Repeater {
                model: view.tables.length
                TableCell {
                    required property int index
                    table: view.tables[index]
                    number: index
                    isFirst: index === view.firstFree
                }
            }
        }
    }
    Spinner {
        visible: view.flow.isBusy
        anchors.centerIn: parent
    }
    Label {
        visible: !view.flow.isBusy && (view.flow.isFailed || !view.tables.length)
        text: view.flow.isFailed ? Texts.get("LOBBY_NO_ANSWER") : Texts.get("ROOM_EMPTY")
        color: Theme.mist
        anchors.centerIn: parent
    }
}
