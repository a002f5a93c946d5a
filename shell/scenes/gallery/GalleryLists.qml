import QtQuick
import shell

Item {
    id: page

    readonly property var names: ["Lucía", "Maximiliano", "Hans-Joachim", "Zoé", "Beatriz", "Friederike", "Gio", "Tomás"]
    readonly property var countries: [
        { text: "España", picture: "flag-es" }, { text: "Deutschland", picture: "flag-de" },
        { text: "Vereinigtes Königreich", picture: "flag-en" }, { text: "Italia", picture: "flag-it" },
        { text: "Portugal", picture: "flag-pt" }, { text: "France", picture: "flag-fr" }
    ]

    Panel {
        x: Theme.edge
        y: Theme.tileGap
        width: 760
        height: 610
        paper: false
        title: "Clasificación"
        ScrollList {
            objectName: "LST_Players"
            x: Theme.gap
            y: Theme.gap
            width: parent.width - 2 * x
            height: parent.height - 2 * y
            cellSize: 104
            rows: ScrollRows { items: Array.from({ length: 10000 }, (_, i) => ({ name: page.names[i % 8] + " " + (i + 1) })) }
            delegate: Item {
                id: player

                required property int row
                required property var cell

                objectName: "ROW_" + row

                Flat {
                    anchors.fill: parent
                    radius: Theme.buttonRadius
                    color: player.row % 2 ? Theme.choice : Theme.deep
                }
                Label {
                    text: player.row + 1
                    color: player.row < 3 ? Theme.gold : Theme.mist
                    width: 96
                    horizontalAlignment: Text.AlignHCenter
                    anchors.verticalCenter: parent.verticalCenter
                }
                Avatar {
                    id: face
                    x: 100
                    size: 80
                    framed: player.row < 3
                    picture: "face" + (1 + player.row % 8)
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: player.cell.name
                    anchors.left: face.right
                    anchors.leftMargin: Theme.gap
                    anchors.right: invite.left
                    anchors.rightMargin: Theme.inside
                    anchors.verticalCenter: parent.verticalCenter
                }
                SecondaryButton {
                    id: invite
                    objectName: "BTN_Invite"
                    text: player.row % 2 ? "Einladen" : "Invitar"
                    size: 30
                    width: 190
                    height: 80
                    anchors.right: parent.right
                    anchors.rightMargin: Theme.inside
                    anchors.verticalCenter: parent.verticalCenter
                    onClicked: select(player.row)
                }
            }
        }
    }
    Panel {
        x: 840
        y: Theme.tileGap
        width: 1032
        height: 610
        Column {
            x: Theme.tileGap
            y: Theme.gap
            width: parent.width - 2 * x
            spacing: Theme.inside
            Row {
                spacing: Theme.gap
                DropdownAdvanced {
                    objectName: "DRP_Country"
                    options: page.countries
                    width: 400
                }
                DropdownAdvanced {
                    options: ["Alle Benachrichtigungen", "Nur Freundschaftsanfragen", "Keine"]
                    current: -1
                    hint: "Benachrichtigungen"
                    width: 400
                }
            }
            Repeater {
                model: [
                    { who: "Lucía", what: "¡Buena partida! <sprite name=\"1f44f\"> ¿Otra?" },
                    { who: "Max", what: "<b>Klar</b> & gern <img src=\"http://x/y.png\"> 😎" },
                    { who: "Hans-Joachim", what: "Ich spiele nur noch diese Runde, danach muss ich leider zum Zug. "
                        + "Bis morgen, und danke für die Geschenke!" }
                ]
                ChatText {
                    width: parent.width
                    sender: modelData.who
                    message: modelData.what
                }
            }
        }
    }
    ScrollList {
        id: strip
        objectName: "LST_Rooms"
        x: Theme.edge
        y: 674
        width: parent.width - 2 * x
        height: 256
        horizontal: true
        cellSize: 300
        spacing: Theme.gap
        rows: ScrollRows { items: ["Salamanca", "Lisboa", "Roma", "Neuschwanstein", "Paris", "Cádiz", "Köln", "Oxford"] }
        delegate: Item {
            id: room
            required property int row
            required property var cell
            Plate {
                width: parent.width
                height: parent.height - Theme.inside
                radius: Theme.tileRadius
                lip: Theme.tileLip
                line: 4
                surface: Surfaces.hue(["teal", "amber", "violet", "coral", "green"][room.row % 5])
            }
            Label {
                text: room.cell
                size: 42
                raised: true
                x: Theme.gap
                width: parent.width - 2 * x
                horizontalAlignment: Text.AlignHCenter
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    ScrollArrow { view: strip }
    ScrollArrow {
        objectName: "BTN_More"
        view: strip
        atEnd: true
    }
}
