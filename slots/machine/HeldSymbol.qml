import QtQuick
import shell
import slots

// A symbol that stays in its cell while the reel turns below, with what it is worth.
Item {
    id: held

    required property MachineController machine
    property string picture
    property real worth: 0

    readonly property real cell: Math.min(width, height)

    Plate {
        anchors.centerIn: parent
        width: held.cell - 8
        height: held.cell - 8
        radius: 0.13 * held.cell
        line: 0.03 * held.cell
        surface: Surface {
            light: "#2E9AD8"
            dark: "#0C4A94"
            rim: "#BDF4FF"
        }
    }
    MachinePicture {
        machine: held.machine
        name: held.picture
        width: 0.81 * held.cell
        height: width
        anchors.centerIn: parent
        anchors.verticalCenterOffset: held.worth ? -0.08 * held.cell : 0
    }
    Flat {
        visible: held.worth > 0
        width: Math.max(0.55 * held.cell, worth.width + 32)
        height: 0.26 * held.cell
        line: 0
        color: Qt.alpha(Theme.night, 0.82)
        x: (parent.width - width) / 2
        y: (parent.height + held.cell) / 2 - height - 0.07 * held.cell
        Label {
            id: worth
            text: Texts.amount(held.worth)
            size: 0.18 * held.cell
            color: Theme.chips
            width: Math.min(implicitWidth, 0.7 * held.cell)
            anchors.centerIn: parent
        }
    }
    NumberAnimation on scale {
        from: 1.15
        to: 1
        duration: 250
        easing.type: Easing.OutBack
    }
}
