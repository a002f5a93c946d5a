import QtQuick
import engine
import shell
import bingo

// Who is in the room: friends first. A touched row opens and shows what can be done.
Item {
    id: page

    ChatUsersListController { id: list }

    readonly property var titles: ["CHAT_INFO_MODERATORS", "", "CHAT_INFO_FRIENDS", "", "CHAT_INFO_OTHERS", "", "CHAT_INFO_DISLIKED"]

    Row {  // by name, level, chips, or who plays
        id: sorts
        spacing: 8
        Repeater {
            model: ["identification-card", "star", "coins", "cards"]
            Pressable {
                id: sort
                required property int index
                required property string modelData
                readonly property bool isChosen: list.order === index
                objectName: "BTN_SortPlayers"
                width: (page.width - 24) / 4
                height: 66
                onClicked: select(index)
                Plate {
                    anchors.fill: parent
                    radius: 24
                    lip: 5
                    line: Theme.rim
                    sink: sort.sink
                    surface: sort.isChosen ? Surfaces.primary : Surfaces.tool
                }
                Row {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: sort.sink - 2
                    Icon {
                        name: sort.modelData
                        size: 38
                        color: sort.isChosen ? Theme.ink : Theme.cream
                    }
                    Icon {
                        visible: sort.isChosen
                        name: "caret-down"
                        line: true
                        size: 26
                        rotation: list.isReversed ? 180 : 0
                        color: Theme.ink
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
        }
    }
    ScrollList {
        y: sorts.height + 12
        width: parent.width
        height: parent.height - y - (silent.visible ? silent.height : 0)
        rows: list.rows
        spacing: 10
        delegate: Item {
            id: line
            required property int row
            required property var cell

            PlayerRow {
                visible: Boolean(line.cell.id)
                who: line.cell
                number: line.row
                deeds: list
                anchors.fill: parent
            }
            Label {
                visible: !line.cell.id
                text: page.titles[line.cell.type] ? Texts.get(page.titles[line.cell.type]) : ""
                size: 30
                color: Theme.chips
                x: 8
                y: 6
                width: parent.width - 80
            }
            Label {
                visible: !line.cell.id
                text: line.cell.count
                size: 28
                color: Theme.mist
                x: parent.width - width - 12
                y: 8
            }
        }
    }
    Label {
        id: silent
        visible: list.silent > 0
        text: Texts.get("BINGO_SILENT_PLAYERS", list.silent)
        size: 28
        strong: false
        color: Theme.mist
        width: parent.width
        height: 60
        anchors.bottom: parent.bottom
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 22
    }
}
