import QtQuick
import shell
import diagnostics

// Lies at the side and leaves the rest of the screen to the player.
Item {
    anchors.fill: parent

    InAppDebugToolsHandler_ShowDeviceInfo { id: device }
    Panel {
        paper: false
        visible: device.isShown
        x: parent.width - width - Theme.gap
        y: 150
        width: 1300
        height: content.height + 2 * Theme.gap + chrome

        MouseArea { anchors.fill: parent }
        Column {
            id: content
            x: Theme.gap
            y: Theme.gap
            width: parent.width - 2 * x
            spacing: Theme.gap
            FactList {
                facts: device.facts
                width: parent.width
            }
            Label {
                visible: device.outputFile
                text: "Info saved to: " + device.outputFile
                size: Theme.least
                strong: false
                width: parent.width
            }
            Row {
                spacing: Theme.gap
                SecondaryButton {
                    objectName: "BTN_DeviceSave"
                    text: "Save"
                    width: 280
                }
                QuietButton {
                    objectName: "BTN_DeviceClose"
                    text: "Close"
                    width: 280
                }
            }
        }
    }
}
