import QtQuick
import shell
import tables

// A table in a room: what is played, the seats with who sits there, and what the player can do. Pairs are parted by "VS".
Item {
    id: cell

    required property var table  // options, bet or access, isDear, isVip, hasTeams, seats, action, note
    required property int number
    property bool isFirst: false  // of those with a free seat: it has the gold button

    readonly property int face: table.seats.length > 4 ? 84 : 116
    readonly property int gap: table.seats.length > 4 ? 8 : 16

    width: 902
    height: 236

    Shadow { drop: 8; opacity: 0.35 }
    Plate {
        anchors.fill: parent
        radius: 38
        lip: 9
        line: 4
        surface: cell.table.isVip ? Surfaces.amber : Surfaces.night
    }
    Label {
        text: cell.table.options.length ? OptionText.of(cell.table.options[0]) : ""
        size: 38
        raised: true
        color: Theme.cream
        x: 30
        y: 16
        width: 300
    }
    Label {
        text: cell.table.options.length > 1 ? OptionText.of(cell.table.options[1]) : ""
        size: 30
        color: cell.table.isVip ? Theme.cream : Theme.mist
        x: 340
        y: 24
        width: stake.x - x - 16
    }
    Row {
        id: stake
        x: parent.width - width - 34
        y: 16
        spacing: 10
        Label {
            text: Texts.get(cell.table.access ? "OPTION_ACCESS" : "RULE_BET")
            size: 30
            color: cell.table.isVip ? Theme.cream : Theme.mist
            anchors.verticalCenter: parent.verticalCenter
        }
        Picture {
            name: cell.table.isVip ? "chip-violet" : "chip-gold"
            size: 46
        }
        Label {
            text: Texts.amount(cell.table.access || cell.table.bet)
            size: 38
            color: cell.table.isVip ? Theme.cream : Theme.chips
        }
    }
    Row {
        x: 28
        y: 84
        spacing: cell.gap
        Repeater {
            model: cell.table.seats.length
            Row {
                id: place
                required property int index
                readonly property var seat: cell.table.seats[index] ?? ({})
                readonly property string kind: seat.kind ?? ""
                spacing: cell.gap
                Label {
                    visible: cell.table.hasTeams && place.index === cell.table.seats.length / 2
                    text: Texts.get("VERSUS")
                    size: 36
                    color: cell.table.isVip ? Theme.cream : Theme.mist
                    height: cell.face
                    verticalAlignment: Text.AlignVCenter
                }
                Pressable {
                    id: spot
                    objectName: place.seat.id ? "BTN_Face" : "BTN_Seat"
                    enabled: !place.seat.id
                    width: cell.face
                    height: cell.face + 12
                    onClicked: select(cell.number, place.seat.position)
                    Loader {
                        active: !place.kind
                        anchors.fill: parent
                        sourceComponent: Face {
                            face: place.seat
                            size: cell.face
                            framed: false
                            scale: 0
                            opacity: 0
                            Component.onCompleted: {
                                scale = 1;
                                opacity = 1;
                            }
                            Behavior on opacity { NumberAnimation { duration: Theme.photoIn } }
                            Behavior on scale { NumberAnimation { duration: Theme.photoIn; easing.type: Easing.OutBack } }
                        }
                    }
                    Flat {
                        visible: place.kind
                        width: cell.face
                        height: cell.face
                        color: place.kind === "free" ? Theme.success : Qt.alpha(Theme.dark, 0.35)
                        line: 5
                        borderColor: place.kind === "free" ? "#8FE8BB" : Qt.alpha(Theme.cream, 0.35)
                        scale: spot.down ? 0.94 : 1
                        Icon {
                            visible: name
                            name: ({ free: "plus", dear: "warning", locked: "lock-simple" })[place.kind] ?? ""
                            line: place.kind === "free"
                            size: cell.face / 2
                            anchors.centerIn: parent
                        }
                        Picture {
                            visible: place.kind === "robot"
                            name: "robot"
                            size: cell.face * 0.72
                            opacity: 0.75
                            anchors.centerIn: parent
                        }
                    }
                    Icon {
                        visible: place.seat.isFriend ?? false
                        name: "heart"
                        color: Theme.danger
                        size: 38
                        anchors.right: parent.right
                    }
                }
            }
        }
    }
    GameButton {
        objectName: cell.table.action === "PLAY" ? "BTN_Join" : "BTN_Watch"
        visible: cell.table.action
        rank: cell.isFirst ? "primary" : "secondary"
        text: Texts.get(cell.table.action)
        x: parent.width - width - 28
        y: 98
        width: 236
        onClicked: select(cell.number)
    }
    Label {
        visible: !cell.table.action
        text: Texts.get(cell.table.note)
        size: 32
        color: cell.table.isVip ? Theme.cream : Theme.mist
        x: parent.width - width - 28
        y: 98
        width: 236
        height: 96
        fontSizeMode: Text.Fit
        minimumPixelSize: 22
        wrapMode: Text.WordWrap
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
