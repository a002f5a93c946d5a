import QtQuick
import engine
import shell
import portal

// Who leads the tournaments of the week.
Scene {
    TournamentsController { id: tournaments }

    WideFrame {
        controller: tournaments
        title: tournaments.title || Texts.get("TOURNAMENTS")
        closeName: "BTN_BackButton"
        besideName: "BTN_OutsideClose"
        panelWidth: 1780
        panelHeight: 960

        Row {
            id: tabs
            visible: tournaments.tabs.length
            spacing: Theme.inside
            scale: Math.min(1, (parent.width - 2 * Theme.edge) / Math.max(1, implicitWidth))
            anchors.horizontalCenter: parent.horizontalCenter
            y: Theme.gap
            Repeater {
                model: tournaments.tabs
                Tab {
                    required property int index
                    required property var modelData
                    objectName: modelData.name
                    text: modelData.text
                    current: index === tournaments.current
                    onClicked: select(index)
                }
            }
        }
        Column {
            visible: !tournaments.title
            spacing: Theme.gap
            anchors.centerIn: parent
            Picture {
                name: "trophy"
                size: 320
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: Texts.get("TOURNAMENT_NONE")
                size: Theme.action
            }
        }
        Item {
            id: leaders
            visible: tournaments.title
            x: Theme.edge
            y: tabs.visible ? 128 : Theme.edge
            width: 780
            height: parent.height - y - Theme.edge

            Picture {
                name: tournaments.logo
                size: 150
            }
            Column {
                x: 174
                y: 24
                width: parent.width - x
                Label {
                    text: tournaments.timeLabel
                    size: tournaments.time ? Theme.least : Theme.action
                    color: Theme.mist
                    width: parent.width
                }
                Label {
                    visible: text
                    text: tournaments.time
                    size: Theme.title
                    color: Theme.chips
                    width: parent.width
                }
            }
            Podium {
                players: tournaments.podium
                isShown: tournaments.isShown
                width: parent.width
                anchors.bottom: parent.bottom
            }
        }
        Flat {
            visible: leaders.visible
            x: leaders.x + leaders.width + Theme.tileGap
            y: leaders.y
            width: parent.width - x - Theme.edge
            height: leaders.height
            radius: Theme.tileRadius
            color: Qt.alpha(Theme.night, 0.55)

            ListView {
                anchors.fill: parent
                anchors.margins: Theme.inside
                clip: true
                spacing: 8
                boundsBehavior: Flickable.StopAtBounds
                model: tournaments.ranking
                delegate: RankingRow {
                    required property var modelData
                    player: modelData
                    width: ListView.view.width
                }
            }
        }
    }
}
