import QtQuick
import engine
import shell
import diagnostics

Scene {
    GruskSpyController { id: spy }

    Showeable {
        controller: spy
        Panel {
            paper: false
            title: "Grusk"
            closable: true
            width: 1760
            height: 1000
            anchors.centerIn: parent

            Column {
                visible: !spy.remoteConfig
                spacing: Theme.inside
                x: Theme.edge
                y: Theme.gap
                width: parent.width - 2 * x
                FactList {
                    facts: spy.facts
                    rowSpacing: 2
                    width: parent.width
                }
                Label {
                    text: "Scenes Opened: " + spy.scenes
                    size: Theme.least
                    strong: false
                    width: parent.width
                    wrapMode: Text.Wrap
                }
            }
            Flickable {
                visible: spy.remoteConfig
                x: Theme.edge
                y: Theme.gap
                width: parent.width - 2 * x
                height: tools.y - y - Theme.gap
                contentHeight: values.height
                clip: true
                Label {
                    id: values
                    text: spy.remoteConfig
                    textFormat: Text.StyledText
                    strong: false
                    size: Theme.least
                    width: parent.width
                    wrapMode: Text.Wrap
                }
            }
            Row {
                id: tools
                spacing: Theme.gap
                x: Theme.edge
                y: parent.height - height - Theme.gap
                Column {
                    Label {
                        text: "Backend"
                        size: Theme.least
                    }
                    DropdownAdvanced {
                        objectName: "DRP_SpyEnvironment"
                        options: spy.environments
                        current: spy.environment
                        width: 360
                    }
                }
                Column {
                    Label {
                        text: "Bingo"
                        size: Theme.least
                    }
                    DropdownAdvanced {
                        objectName: "DRP_SpyBingo"
                        options: spy.bingoEnvironments
                        current: spy.bingoEnvironment
                        width: 360
                    }
                }
                SecondaryButton {
                    objectName: "BTN_SpyRemote"
                    text: spy.remoteConfig ? "Facts" : "Remote configuration"
                    width: 480
                    anchors.bottom: parent.bottom
                }
                SecondaryButton {
                    objectName: "BTN_SpyFree"
                    text: "Free resources"
                    width: 360
                    anchors.bottom: parent.bottom
                }
            }
        }
    }
}
