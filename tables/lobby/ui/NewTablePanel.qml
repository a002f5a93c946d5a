import QtQuick
import shell
import tables

// What is played at a new table in the room, and whether strangers may sit down.
Item {
    id: view

    required property RoomsFlow flow

    readonly property var options: flow.options
    readonly property bool inPrivateRoom: flow.room.isPrivate ?? false

    Panel {
        paper: false
        title: Texts.get("CREATE_TABLE")
        width: 980
        height: 120 + (view.options.length + (access.visible ? 1 : 0)) * 124 + 330
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 66  // the top bar stays, since it tells the chips
        scale: height > 0 ? Math.min(1, (view.height - 190) / height) : 1
        CloseButton {
            objectName: "BTN_Back"
            x: parent.width - 70
            y: -120 - 26
        }
        Column {
            x: 60
            y: 40
            spacing: 24
            Repeater {
                model: view.options.length
                Item {
                    id: row
                    required property int index
                    readonly property var option: view.options[index] ?? ({})
                    readonly property bool isBet: option.id === "bet"
                    width: 860
                    height: 100
                    opacity: row.option.counts ? 1 : 0.35
                    enabled: row.option.counts ?? false
                    Label {
                        text: OptionText.nameOf(row.option.id ?? "")
                        color: Theme.mist
                        size: 38
                        width: 340
                        height: 96
                        fontSizeMode: Text.Fit
                        verticalAlignment: Text.AlignVCenter
                    }
                    Stepper {
                        x: 360
                        width: 500
                        text: OptionText.of(row.option)
                        picture: row.isBet ? "chip-gold" : ""
                        nextName: "BTN_NextOption"
                        previousName: "BTN_PreviousOption"
                        number: row.index
                        isFirst: row.option.isFirst ?? false
                        isLast: row.option.isLast ?? false
                    }
                }
            }
            Item {  // follows from what was chosen
                id: access
                visible: view.flow.access > 0
                width: 860
                height: 100
                Label {
                    text: Texts.get("OPTION_ACCESS")
                    color: Theme.mist
                    size: 38
                    anchors.verticalCenter: parent.verticalCenter
                }
                Row {
                    x: 610 - width / 2
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 8
                    Picture {
                        name: "chip-gold"
                        size: 50
                    }
                    Label {
                        text: Texts.amount(view.flow.access)
                        size: 40
                        color: Theme.chips
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
            Item {
                width: 860
                height: 96
                Icon {
                    name: "lock-simple"
                    size: 52
                    color: Theme.chips
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.get("TABLE_IS_PRIVATE")
                    size: 38
                    x: 76
                    anchors.verticalCenter: parent.verticalCenter
                }
                Toggle {
                    objectName: "TGL_PrivateTable"
                    visible: !view.inPrivateRoom
                    on: view.flow.isPrivate
                    x: parent.width - width
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            GameButton {
                objectName: "BTN_Make"
                rank: view.flow.isDear ? "secondary" : "primary"
                text: Texts.get("PLAY")
                size: 46
                width: 860
                height: 108
            }
        }
    }
}
