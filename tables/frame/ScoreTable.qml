import QtQuick
import shell
import tables

// Between two rounds: a column for each player or pair, the rows' names between them (left of them if their number is
// odd), a tick for whoever is ready. It goes on by itself when the ring is empty. Who is out may buy a way back.
Curtain {
    id: scores

    required property MatchController controller

    readonly property var table: controller.scores  // title, rows, columns
    readonly property var rows: table.rows ?? []  // up to five
    readonly property var columns: table.columns ?? []
    readonly property int rowHeight: Math.min(118, 368 / Math.max(1, rows.length))
    readonly property int firstRow: 296
    readonly property int columnHeight: firstRow + 6 + rows.length * rowHeight
    readonly property bool areWide: columns.some(column => column.faces.length > 1 || column.left.length > 0)
    readonly property int columnWidth: Math.min(areWide ? 500 : 330, 1280 / Math.max(1, columns.length))
    readonly property int split: columns.length % 2 ? 0 : columns.length / 2
    readonly property bool offersReturn: controller.returnPrice >= 0

    open: controller.isScoring

    Panel {
        paper: false
        title: scores.table.title ? Texts.get(scores.table.title.key, ...scores.table.title.values) : ""
        width: 1640
        height: scores.columnHeight + 306
        anchors.centerIn: parent

        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 26
            spacing: 14
            Repeater {
                model: scores.columns.length + 1
                Loader {
                    required property int index
                    readonly property bool isNames: index === scores.split
                    readonly property var column: isNames ? null : scores.columns[index > scores.split ? index - 1 : index] ?? null
                    sourceComponent: isNames ? names : column ? player : null
                }
            }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: scores.columnHeight + 52
            spacing: 26
            QuietButton {
                objectName: "BTN_LeaveMatch"
                visible: scores.offersReturn || scores.controller.isWatching
                text: Texts.get("GENERIC_LEAVE")
                width: 300
                height: 108
            }
            SecondaryButton {
                objectName: "BTN_Watch"
                visible: scores.offersReturn
                text: Texts.get("GENERIC_WATCH")
                width: 300
                height: 108
            }
            PrimaryButton {
                objectName: "BTN_Return"
                visible: scores.offersReturn
                enabled: scores.controller.canReturn
                busy: scores.controller.isReturning
                text: Texts.get(scores.controller.canReturn ? "GENERIC_RETURN" : "RETURN_NO_CHIPS", Texts.amount(scores.controller.returnPrice))
                width: 520
                height: 108
                Aiming {}
            }
            PrimaryButton {
                objectName: "BTN_Ready"
                visible: !scores.offersReturn && !scores.controller.isWatching
                enabled: !scores.controller.isReady
                text: Texts.get(scores.controller.isOver ? "CONTINUE" : scores.controller.isReady ? "WAITING_OTHERS" : "READY")
                width: 440
                height: 108
            }
            CountRing {
                seconds: scores.controller.scoreSeconds
                running: scores.open
                width: 88
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }

    Component {
        id: names
        Item {
            width: 200
            height: scores.columnHeight
            Repeater {
                model: scores.rows
                Label {
                    required property string modelData
                    required property int index
                    text: Texts.get(modelData)
                    size: index === scores.rows.length - 1 ? 42 : 34
                    color: index === scores.rows.length - 1 ? Theme.chips : Theme.mist
                    width: parent.width
                    height: scores.rowHeight - 8
                    y: scores.firstRow + index * scores.rowHeight
                    horizontalAlignment: Text.AlignHCenter
                    verticalAlignment: Text.AlignVCenter
                }
            }
        }
    }
    Component {
        id: player
        Item {
            id: column
            readonly property var of: parent.column
            readonly property bool isPair: of.faces.length > 1
            width: scores.columnWidth
            height: scores.columnHeight
            Plate {
                anchors.fill: parent
                radius: 36
                lip: 7
                line: column.of.isBest ? 6 : 3
                surface: Surface {
                    light: column.of.isOut ? "#8A2F55" : column.of.isBest ? "#3F7FEA" : "#2F57B0"
                    dark: column.of.isOut ? "#4A1735" : column.of.isBest ? "#1F4AA6" : "#1B3A80"
                    rim: column.of.isBest ? Theme.gold : column.of.isOut ? "#FF9DA8" : Theme.line
                    edge: Theme.hollow
                }
            }
            Picture {
                visible: column.of.isBest
                name: "rays"
                size: 300
                opacity: 0.5
                x: (parent.width - width) / 2
                y: -30
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 28
                spacing: -14
                Repeater {
                    model: column.of.faces.length
                    Item {
                        id: one
                        required property int index
                        readonly property var face: column.of.faces[index] ?? {}
                        width: column.isPair ? 156 : 172
                        height: width
                        Face {
                            face: one.face
                            size: one.width
                            framed: column.of.isBest
                        }
                        Flat {
                            visible: one.face.isReady ?? false
                            width: 62
                            height: width
                            x: parent.width - 50
                            y: parent.height - 56
                            color: Theme.success
                            line: 5
                            borderColor: Theme.cream
                            Icon {
                                name: "check"
                                line: true
                                size: 38
                                anchors.centerIn: parent
                            }
                        }
                    }
                }
            }
            Flat {
                visible: column.of.isOut
                width: out.width + 36
                height: 52
                color: "#D8294B"
                line: 3
                borderColor: Theme.cream
                anchors.horizontalCenter: parent.horizontalCenter
                y: 160
                Label {
                    id: out
                    text: Texts.get("SCORES_OUT")
                    size: 30
                    anchors.centerIn: parent
                }
            }
            Picture {
                visible: column.of.isBest
                name: "crown"
                size: 96
                rotation: -14
                antialiasing: true
                x: parent.width / 2 - 120
                y: -26
            }
            Label {
                text: column.of.faces.map(face => face.name).join(" & ")
                size: 36
                color: Theme.cream
                x: 14
                y: 216
                width: parent.width - 28
                horizontalAlignment: Text.AlignHCenter
            }
            Repeater {
                model: column.of.values
                Flat {
                    id: cell
                    required property string modelData
                    required property int index
                    readonly property bool isTotal: index === scores.rows.length - 1
                    x: 18
                    y: scores.firstRow + index * scores.rowHeight
                    width: column.width - 36
                    height: scores.rowHeight - 12
                    radius: 24
                    color: isTotal ? Theme.hollow : Qt.alpha(Theme.dark, 0.28)
                    line: isTotal ? 3 : 0
                    borderColor: Theme.gold
                    Label {
                        text: cell.modelData.replace(/\d{4,}/g, number => Texts.amount(Number(number)))
                        size: cell.isTotal ? 52 : 40
                        color: cell.isTotal ? Theme.chips : Theme.cream
                        anchors.centerIn: parent
                    }
                    Grid {  // in the row without a value: what was left in their hands
                        id: leftovers
                        readonly property int count: cell.modelData ? 0 : column.of.left.length
                        readonly property bool isLong: heightIn(2) > heightIn(1)
                        readonly property int tileHeight: heightIn(isLong ? 2 : 1)
                        function heightIn(lines: int): real {
                            return Math.min((cell.height - 12) / lines, (cell.width - 16) / Math.ceil(count / lines) / 0.54) - 8;
                        }
                        anchors.centerIn: parent
                        columns: Math.max(1, isLong ? Math.ceil(count / 2) : count)
                        spacing: 4
                        Repeater {
                            model: leftovers.count
                            Picture {
                                required property int index
                                name: column.of.left[index]
                                width: leftovers.tileHeight * 0.54
                                height: leftovers.tileHeight
                            }
                        }
                    }
                }
            }
        }
    }
}
