import QtQuick
import engine
import shell
import diagnostics

// The log above, a line for commands below.
Item {
    anchors.fill: parent

    TesterCommands {}
    GameConsoleView {
        id: view
        textWidth: log.width - 220
        textSize: 26
    }
    KeyFence {
        anchors.fill: parent
        visible: view.isOpened
        enabled: visible  // the keys are not its own any more
        closed: view.isOpened
        onBack: close.clicked()

        Panel {
            paper: false
            anchors.fill: parent
            anchors.margins: Theme.gap

            MouseArea { anchors.fill: parent }
            ScrollList {
                id: log
                visible: !view.isListing
                x: Theme.gap
                y: Theme.gap
                width: parent.width - 2 * x
                height: line.y - y - Theme.inside
                cellSize: 60
                reversed: true
                rows: view.messages
                delegate: Touchable {
                    id: message

                    required property int row
                    required property var cell

                    objectName: "BTN_ConsoleMessage"
                    onClicked: select(row)
                    Rectangle {
                        anchors.fill: parent
                        color: message.cell.kind === "error" ? Theme.danger : message.cell.kind === "warning" ? Theme.goldEdge : Theme.deep
                        opacity: 0.55
                    }
                    Text {
                        text: message.cell.time
                        textFormat: Text.PlainText
                        color: Theme.mist
                        font.family: Theme.plainFont
                        font.pixelSize: view.textSize
                        x: Theme.gap
                        y: 15
                    }
                    Text {
                        text: message.cell.isExpanded ? message.cell.text : message.cell.text.split("\n")[0]
                        textFormat: Text.PlainText
                        color: Theme.cream
                        font.family: Theme.plainFont
                        font.pixelSize: view.textSize
                        x: 170
                        y: 15
                        width: view.textWidth
                        elide: message.cell.isExpanded ? Text.ElideNone : Text.ElideRight
                        wrapMode: message.cell.isExpanded ? Text.WrapAnywhere : Text.NoWrap
                    }
                }
            }
            Flickable {
                visible: view.isListing
                anchors.fill: log
                contentHeight: commands.height
                clip: true
                Column {
                    id: commands
                    spacing: Theme.inside
                    width: parent.width
                    Repeater {
                        model: view.commands
                        Row {
                            spacing: Theme.gap
                            SecondaryButton {
                                objectName: "BTN_ConsoleCommand"
                                text: modelData.name
                                width: 380
                                onClicked: select(index)
                            }
                            Label {
                                text: modelData.help
                                strong: false
                                height: parent.height
                                width: log.width - 420
                            }
                        }
                    }
                }
            }
            Row {
                id: line
                spacing: Theme.gap
                x: Theme.gap
                y: parent.height - height - Theme.gap
                Field {
                    objectName: "FLD_Console"
                    text: view.input
                    hint: view.isListing ? "Filter Command..." : "Enter Command..."
                    width: log.width - send.width - list.width - close.width - 3 * parent.spacing
                }
                PrimaryButton {
                    id: send
                    objectName: "BTN_ConsoleSend"
                    text: "Send"
                    width: 220
                }
                SecondaryButton {
                    id: list
                    objectName: "BTN_ConsoleCommands"
                    text: view.isListing ? "Close Command List" : "Commands"
                    width: 420
                }
                QuietButton {
                    id: close
                    objectName: "BTN_ConsoleClose"
                    text: "Close"
                    width: 200
                }
            }
        }
    }
}
