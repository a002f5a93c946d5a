import QtQuick
import shell

// What is played at a table: a sign, a name and a value in each row.
Column {
    id: view

    property var rules: []

    spacing: 10

    Repeater {
        model: view.rules
        Item {
            id: rule
            required property var modelData
            readonly property bool isBet: modelData.sign === "chip-gold"
            width: view.width
            height: 52
            Picture {
                visible: rule.isBet
                name: rule.isBet ? "chip-gold" : ""
                size: 44
                anchors.verticalCenter: parent.verticalCenter
            }
            Icon {
                visible: !rule.isBet
                name: rule.isBet ? "" : rule.modelData.sign
                size: 40
                color: Theme.isOnPaper(rule) ? Theme.sky : Theme.mist
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: Texts.get(rule.modelData.name)
                size: 32
                strong: false
                color: Theme.isOnPaper(rule) ? Theme.inkSoft : Theme.mist
                x: 62
                width: parent.width / 2 - x
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: rule.modelData.text
                size: 36
                x: parent.width / 2
                width: parent.width / 2
                horizontalAlignment: Text.AlignRight
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
