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
    Flickable {
        y: sorts.height + 12
        width: parent.width
        height: parent.height - y
        contentHeight: people.height
        clip: true
        boundsBehavior: Flickable.DragOverBounds

        Column {
            id: people
            width: parent.width
            spacing: 10
            Repeater {
                model: list.rows.length  // a number: a list would make all rows anew at each change
                Loader {
                    id: row
                    required property int index
                    readonly property var of: list.rows[index] ?? {}
                    width: people.width
                    sourceComponent: of.id ? person : head
                    Component {
                        id: head
                        Item {
                            height: 46
                            Label {
                                text: page.titles[row.of.type ?? 0] ? Texts.get(page.titles[row.of.type]) : ""
                                size: 30
                                color: Theme.chips
                                x: 8
                                y: 6
                                width: parent.width - 80
                            }
                            Label {
                                text: row.of.count ?? ""
                                size: 28
                                color: Theme.mist
                                x: parent.width - width - 12
                                y: 8
                            }
                        }
                    }
                    Component {
                        id: person
                        PlayerRow {
                            who: row.of
                            number: row.index
                            deeds: list
                        }
                    }
                }
            }
            Label {
                visible: list.silent > 0
                text: Texts.get("BINGO_SILENT_PLAYERS", list.silent)
                size: 28
                strong: false
                color: Theme.mist
                width: parent.width
                height: 60
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: 22
            }
        }
    }
}
