import QtQuick
import shell
import social

// A place in the ranking; the player's own has a gold frame.
Touchable {
    id: row

    property string place
    property var player: ({})  // id, name, avatar, chips
    property string note
    property bool mine: false

    implicitWidth: 860
    implicitHeight: 104

    Plate {
        anchors.fill: parent
        radius: 30
        lip: 6
        line: row.mine ? 5 : 3
        surface: row.mine ? People.bright : People.plain
    }
    Label {
        text: row.place
        size: 42
        color: row.mine ? Theme.chips : Theme.cream
        x: 12
        width: 96
        height: parent.height - 6
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    UserAvatar {
        userId: row.player.id ?? ""
        userName: row.player.name ?? ""
        avatarUrl: row.player.avatar ?? ""
        display: 5
        origin: "RANKING"
        enabled: false
        size: 84
        framed: row.mine
        x: 120
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
    }
    Label {
        text: row.player.name ?? ""
        size: 38
        x: 226
        width: (note.visible ? note.x : chips.x) - x - 16
        height: parent.height - 6
        verticalAlignment: Text.AlignVCenter
    }
    Flat {
        id: note
        visible: row.note
        width: said.implicitWidth + 36
        height: 50
        color: Theme.gold
        borderColor: Theme.gold
        x: chips.x - width - 20
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
        Label {
            id: said
            text: row.note
            size: 28
            color: Theme.ink
            anchors.centerIn: parent
        }
    }
    Row {
        id: chips
        visible: row.player.chips !== undefined
        x: parent.width - width - 28
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -3
        spacing: 10
        Picture {
            name: "chip-gold"
            size: 46
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: row.player.chips ?? ""
            size: 38
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FocusRing {
        control: row
        radius: 30
        anchors.margins: 0  // a list cuts off what lies beside its rows
    }
}
