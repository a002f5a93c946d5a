import QtQuick
import engine
import shell

// One of the four cards: what was called, what a number would bring, and near patterns as beads on a string. Turned over,
// it sits out.
Item {
    id: card

    property var of: ({})  // as the controller tells it
    property int number: 0
    property real bet: 0
    property var colors: ({})
    property bool canTurn: false
    property bool canChoose: false  // a number, for a lucky ball

    readonly property var cells: of.cells ?? []
    readonly property var lines: of.lines ?? []
    // The pattern that has just paid, or the only one; later all that the card has won, which leaves room to turn it.
    readonly property bool tellsPattern: !canTurn && Boolean(of.prize) && (Boolean(of.shines) || of.prize.sum === of.won)
    readonly property int columns: of.columns ?? 5
    readonly property int pitchX: 106
    readonly property int pitchY: 88

    function middle(index: int): point {
        return Qt.point(pitchX * (index % columns + 0.5), pitchY * (Math.floor(index / columns) + 0.5) - 2);
    }
    function colorOf(name) {
        return card.colors[name] ?? "#8CFFC6";
    }

    width: 552
    height: 346

    Shadow {
        drop: 8
        opacity: 0.5
    }
    MachinePlate {
        anchors.fill: parent
        radius: 30
        line: card.of.shines ? 6 : 3
        rim: card.of.shines ? Theme.gold : "#9C7BEA"
    }
    Item {
        anchors.fill: parent
        visible: !card.of.isOut

        Item {  // three rows of five fill the card; more are smaller
            width: card.pitchX * card.columns
            height: card.pitchY * Math.ceil(card.cells.length / card.columns)
            scale: Math.min(1, 530 / width, 264 / height)
            x: 276 - width / 2
            y: 143 - height / 2

            Repeater {
                model: card.cells.length
                Picture {
                    required property int index
                    readonly property string look: card.cells[index]?.look ?? ""
                    name: look === "won" ? "cell-gold" : look === "hit" ? "cell-red" : "cell-open"
                    width: 104
                    height: 85
                    x: card.middle(index).x - 52
                    y: card.middle(index).y - 42
                    onLookChanged: if (look) lands.restart()
                    NumberAnimation on scale {
                        id: lands
                        running: false
                        from: 1.2
                        to: 1
                        duration: 120
                    }
                }
            }
            Repeater {
                model: card.lines
                TexturedPolyLine {
                    required property var modelData
                    anchors.fill: parent
                    points: modelData.cells.map(cell => card.middle(cell))
                    color: card.colorOf(modelData.name)
                    thickness: 16
                }
            }
            Repeater {
                model: card.cells.length
                Pressable {
                    id: cell
                    required property int index
                    readonly property var told: card.cells[index] ?? ({})
                    readonly property bool isNear: told.brings > 0
                    readonly property bool glows: Boolean(card.of.shines) && (card.of.prize?.shape.cells.includes(index) ?? false)
                    readonly property var line: card.lines.find(line => line.cells.includes(index))
                    objectName: "BTN_Cell" + card.number + "_" + index
                    enabled: card.canChoose && !told.look
                    activeFocusOnTab: enabled
                    x: card.middle(index).x - 52
                    y: card.middle(index).y - 42
                    width: 104
                    height: 80
                    scale: isNear && told.isBig ? 1.06 + 0.04 * pulse.wave : 1
                    Flat {
                        visible: cell.isNear
                        anchors.fill: parent
                        anchors.margins: 1
                        radius: 14
                        color: "#D6FFE6"
                        line: 5
                        borderColor: cell.told.isBig ? Theme.gold : Theme.success
                    }
                    Flat {  // a bead on the string
                        visible: cell.line !== undefined && !cell.isNear
                        width: 66
                        height: 66
                        x: 19
                        y: 7
                        color: cell.line ? card.colorOf(cell.line.name) : "white"
                        line: 0
                    }
                    Label {
                        text: cell.told.n ?? ""
                        size: cell.isNear ? 36 : cell.line ? 40 : 46
                        color: cell.told.look === "hit" && !cell.line ? Theme.cream : Theme.ink
                        raised: cell.told.look === "hit" && !cell.line
                        width: parent.width
                        height: cell.isNear ? 46 : parent.height
                        horizontalAlignment: Text.AlignHCenter
                        verticalAlignment: Text.AlignVCenter
                    }
                    Flat {
                        visible: cell.isNear
                        x: 3
                        y: 41
                        width: parent.width - 6
                        height: 35
                        color: cell.told.isBig ? Theme.goldEdge : Theme.success
                        line: 0
                        ShortAmount {
                            chips: cell.told.brings ?? 0
                            more: cell.told.isBonus ? "+B" : ""
                            size: 28
                            color: "white"
                            width: parent.width - 4
                            anchors.centerIn: parent
                            horizontalAlignment: Text.AlignHCenter
                        }
                    }
                    Flat {  // its pattern pays
                        visible: cell.glows
                        anchors.fill: parent
                        anchors.margins: -3
                        radius: 17
                        color: Qt.alpha("white", 0.28 + 0.12 * pulse.wave)
                        line: 5
                        borderColor: Theme.cream
                    }
                    Picture {
                        visible: Boolean(cell.told.star)
                        name: "star"
                        size: 38
                        x: parent.width - 32
                        y: -8
                    }
                }
            }
        }
        Row {
            x: 24
            y: 278
            height: 56
            spacing: 8
            Picture {
                name: "chip-gold"
                size: 38
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: Texts.amount(card.bet)
                size: 32
                color: Theme.mist
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Row {
            visible: card.of.won > 0
            anchors.right: parent.right
            anchors.rightMargin: card.canTurn ? 96 : 22
            y: 278
            height: 56
            spacing: 14
            PatternShape {
                visible: card.tellsPattern
                of: card.of.prize?.shape ?? null
                cell: 15
                anchors.verticalCenter: parent.verticalCenter
            }
            PatternName {
                visible: card.tellsPattern
                shape: card.of.prize?.shape ?? null
                size: 32
                width: Math.min(implicitWidth, 130)
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                readonly property real sum: (card.tellsPattern ? card.of.prize?.sum : card.of.won) ?? 0
                property real shown: sum
                Behavior on shown {
                    enabled: targetValue > 0 && Boolean(card.of.shines)
                    NumberAnimation { duration: 500 }
                }
                text: Texts.amount(Math.round(shown))
                size: 42
                color: Theme.chips
                raised: true
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    Column {  // its back
        visible: Boolean(card.of.isOut)
        anchors.centerIn: parent
        spacing: 12
        Picture {
            name: "star"
            size: 130
            opacity: 0.35
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: Texts.get("VIDEOBINGO_OUT")
            size: 38
            color: Theme.mist
            width: card.width - 80
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Pressable {
        objectName: "BTN_Turn" + card.number
        visible: card.canTurn
        isOnce: true
        width: 72
        height: 60
        x: parent.width - width - 14
        y: parent.height - height - 14
        Icon {
            name: card.of.isOut ? "eye" : "eye-slash"
            size: 42
            color: Theme.mist
            anchors.centerIn: parent
        }
    }
    Sway {
        id: pulse
        duration: 900
    }
}
