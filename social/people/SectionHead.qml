import QtQuick
import shell

// The heading of a section of the friends' activity, which folds: name, count, and an arrow that turns.
Touchable {
    id: head

    required property int row
    required property var cell

    objectName: "BTN_Section"
    implicitWidth: 800
    implicitHeight: 56
    onClicked: select(row)

    Label {
        id: name
        text: Texts.get(["", "FRIENDS_ONLINE", "FRIEND_REQUEST_TITLE", "FRIEND_REQUEST_SENT_TITLE", "INVITATIONS",
            "FRIENDS_OFFLINE"][head.cell.section])
        size: 32
        color: Theme.chips
        x: 8
        width: Math.min(Math.ceil(implicitWidth), head.width - 160)
        anchors.verticalCenter: parent.verticalCenter
    }
    Flat {
        width: Math.max(height, number.implicitWidth + 24)
        height: 40
        color: Qt.alpha(Theme.dark, 0.45)
        x: name.x + name.width + 16
        anchors.verticalCenter: parent.verticalCenter
        Label {
            id: number
            text: head.cell.count
            size: 28
            anchors.centerIn: parent
        }
    }
    Icon {
        name: "caret-down"
        line: true
        size: 36
        color: Theme.mist
        rotation: head.cell.isEnabled ? 0 : -90
        x: parent.width - width - 12
        anchors.verticalCenter: parent.verticalCenter
        Behavior on rotation {
            NumberAnimation { duration: Theme.slide }
        }
    }
    FocusRing {
        control: head
        radius: 20
        anchors.margins: 0  // a list cuts off what lies beside its rows
    }
}
