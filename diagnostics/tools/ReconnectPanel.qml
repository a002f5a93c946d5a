import QtQuick
import shell
import diagnostics

// Lies at the edge, so that the table can be seen.
Item {
    anchors.fill: parent

    ReconnectDebugPanel { id: reconnect }
    Panel {
        paper: false
        visible: reconnect.isShown
        x: Theme.gap
        y: Theme.gap
        width: parent.width - 2 * x
        height: content.height + 2 * Theme.gap + chrome

        MouseArea { anchors.fill: parent }
        Column {
            id: content
            x: Theme.gap
            y: Theme.gap
            width: parent.width - 2 * x
            spacing: Theme.gap
            Row {
                id: line
                readonly property int part: (width - 5 * spacing) / 6
                spacing: Theme.inside
                width: parent.width
                PrimaryButton {
                    objectName: "BTN_FullReconnection"
                    text: "Lose the line"
                    width: line.part
                }
                SecondaryButton {
                    objectName: "BTN_ConnectionLost"
                    text: "Lost"
                    width: line.part
                }
                SecondaryButton {
                    objectName: "BTN_Reconnecting"
                    text: "Reconnecting"
                    width: line.part
                }
                SecondaryButton {
                    objectName: "BTN_Reconnected"
                    text: "Reconnected"
                    width: line.part
                }
                SecondaryButton {
                    objectName: "BTN_AutoRefresh"
                    text: "Refresh"
                    width: line.part
                }
                QuietButton {
                    objectName: "BTN_ReconnectClose"
                    text: "Close"
                    width: line.part
                }
            }
            Row {
                spacing: Theme.inside
                Label {
                    text: "Waits for a snapshot, in seconds"
                    size: Theme.least
                    height: parent.height
                }
                Field {
                    objectName: "FLD_SyncWaits"
                    text: reconnect.waits
                    width: 420
                }
                SecondaryButton {
                    objectName: "BTN_SyncWaits"
                    text: "Set"
                    width: 180
                }
                SecondaryButton {
                    objectName: "BTN_ReconnectRemote"
                    text: "Remote configuration"
                    width: 480
                }
            }
            Flickable {
                visible: reconnect.remoteConfig
                width: parent.width
                height: Math.min(500, values.height)
                contentHeight: values.height
                clip: true
                Label {
                    id: values
                    text: reconnect.remoteConfig
                    textFormat: Text.StyledText
                    strong: false
                    size: Theme.least
                    width: parent.width
                    wrapMode: Text.Wrap
                }
            }
        }
    }
}
