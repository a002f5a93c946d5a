import QtQuick
import shell
import slots

// In this series one symbol stands for another.
Flat {
    id: notice

    required property MachineController machine
    property string found
    property string hidden

    x: 960 - width / 2
    width: symbols.implicitWidth + 48
    height: 96
    line: 0
    color: Qt.alpha(Theme.night, 0.82)

    Row {
        id: symbols
        spacing: 20
        anchors.centerIn: parent
        MachinePicture {
            machine: notice.machine
            name: notice.found
            width: 84
            height: 84
        }
        Label {
            text: Texts.get("SLOTS_CHOSEN")
            size: 38
            strong: false
            color: Theme.cream
            height: parent.height
            verticalAlignment: Text.AlignVCenter
        }
        MachinePicture {
            machine: notice.machine
            name: notice.hidden
            width: 84
            height: 84
        }
    }
}
