import QtQuick
import shell

// How many chips a prize holds. When they have all gone over to the player, a tick takes their place.
Item {
    id: prize

    property real amount: 0
    property string text: Texts.amount(amount)
    property bool isDone: false
    property int size: Theme.hero

    implicitWidth: row.width + 2 * Theme.edge
    implicitHeight: size * 1.5

    Flat {
        anchors.fill: parent
        color: Qt.alpha(Theme.night, 0.82)
        line: 4
        borderColor: Theme.gold
    }
    Row {
        id: row
        anchors.centerIn: parent
        spacing: Theme.gap
        Picture {
            name: "chip-gold"
            size: prize.size
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            visible: !prize.isDone
            text: prize.text
            size: prize.size
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
        Icon {
            visible: prize.isDone
            name: "check"
            line: true
            size: prize.size
            color: Theme.turn
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
