import QtQuick
import shell

// The pot, on the cloth; at a table for high stakes in gold.
Flat {
    id: plate

    property string amount
    property bool isVip: false

    width: content.width + 64
    height: 64
    color: isVip ? "#7A4B0A" : Qt.alpha(Theme.dark, 0.5)
    line: isVip ? 4 : 2
    borderColor: isVip ? Theme.gold : Qt.alpha(Theme.gold, 0.55)

    Row {
        id: content
        anchors.centerIn: parent
        spacing: 12
        Picture {
            name: plate.isVip ? "crown" : "chips"
            size: 58
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: plate.amount
            size: 38
            color: Theme.chips
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
