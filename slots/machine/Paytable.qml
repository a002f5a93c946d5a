import QtQuick
import engine
import shell
import slots

// The pages that explain a machine, in its own colours: symbols first, with what they pay at the present bet, then lines.
MachineScreen {
    id: pages

    property int page: 0

    readonly property var look: machine.look
    readonly property int cards: 9  // on a page
    readonly property int payPages: Math.ceil(look.pays.length / cards)
    readonly property int count: payPages + 1
    readonly property real lineBet: machine.stake / Math.max(1, machine.lines.length)

    shade: 0.5
    fence.closed: !leaving
    fence.onBack: beside.press()
    Control {
        id: beside
        objectName: "BTN_ClosePaytable" + pages.machine.tag
        anchors.fill: parent
        anchors.margins: -700
        MouseArea {
            anchors.fill: parent
            onClicked: beside.press()
        }
    }
    MouseArea {
        x: 120
        y: 116
        width: 1680
        height: 904
    }
    Plate {
        x: 120
        y: 116
        width: 1680
        height: 904
        radius: 48
        lip: 12
        line: 6
        surface: Surface {
            light: pages.look.bar[0]
            dark: pages.look.bar[1]
            rim: pages.look.bar[2]
            edge: Theme.dark
        }
    }
    MachinePicture {
        machine: pages.machine
        name: pages.look.sign
        sourceSize: Qt.size(0, 0)
        x: 960 - width / 2
        y: 8
    }
    Label {
        text: pages.page < pages.payPages ? Texts.get("SLOTS_AT_BET", Texts.amount(pages.machine.stake)) : Texts.get("SLOTS_LINES", pages.machine.lines.length)
        size: 40
        raised: true
        color: Theme.cream
        x: 180
        y: 140
        width: 420
    }
    Grid {
        visible: pages.page < pages.payPages
        columns: 3
        columnSpacing: 16
        rowSpacing: 14
        x: 156
        y: 206
        Repeater {
            model: pages.look.pays.slice(pages.page * pages.cards, (pages.page + 1) * pages.cards)
            PayCard {
                required property var modelData
                machine: pages.machine
                symbol: modelData.symbol
                pays: modelData.pays.map(times => times * pages.lineBet)
                name: modelData.name ? MachineTexts.get(pages.machine.gameId, modelData.name) : ""
                words: modelData.words ? MachineTexts.get(pages.machine.gameId, modelData.words) : ""
            }
        }
    }
    Item {
        visible: pages.page === pages.payPages
        x: 156
        y: 206
        Grid {
            columns: 8
            columnSpacing: 12
            rowSpacing: 18
            y: 8
            Repeater {
                model: pages.machine.lines
                LineGrid {
                    required property var modelData
                    required property int index
                    line: index + 1
                    rows: modelData
                    heights: pages.look.visibleSlots
                }
            }
        }
        Row {
            x: 846
            y: 520
            spacing: 14
            Repeater {
                model: pages.look.pays.filter(pay => !pay.words).slice(0, 3)
                Row {
                    id: alike
                    required property var modelData
                    required property int index
                    spacing: 14
                    Repeater {
                        model: alike.index ? 1 : 3
                        SymbolFrame {
                            machine: pages.machine
                            pictures: [alike.modelData.symbol]
                            line: alike.index ? -1 : 0
                            width: 130
                            height: 130
                            opacity: alike.index ? 0.45 : 1
                        }
                    }
                }
            }
        }
        Label {
            text: Texts.get("SLOTS_LINES_NOTE")
            size: 34
            strong: false
            color: "white"
            x: 850
            y: 658
            width: 720
            height: 92
            wrapMode: Text.WordWrap
            verticalAlignment: Text.AlignVCenter
        }
    }
    Repeater {
        model: 2
        Touchable {
            id: arrow
            required property int index
            objectName: index ? "BTN_Next" : "BTN_Previous"
            enabled: index ? pages.page < pages.count - 1 : pages.page > 0
            opacity: enabled ? 1 : 0.35
            width: 104
            height: 104
            x: index ? 1784 : 32
            y: 510
            onClicked: pages.page += index ? 1 : -1
            Plate {
                anchors.fill: parent
                radius: 52
                lip: 6
                line: 4
                surface: Surfaces.secondary
                sink: arrow.sink
            }
            Icon {
                name: arrow.index ? "caret-right" : "caret-left"
                line: true
                size: 60
                anchors.centerIn: parent
            }
        }
    }
    Row {
        y: 976
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 16
        Repeater {
            model: pages.count
            Flat {
                required property int index
                width: index === pages.page ? 48 : 18
                height: 18
                line: 0
                color: index === pages.page ? Theme.gold : Qt.alpha("white", 0.4)
            }
        }
    }
    Row {
        visible: !pages.machine.isMini
        x: 1640 - width
        y: 130
        spacing: 20
        Label {
            text: Texts.get("SLOTS_LEFT_HAND")
            size: 32
            color: Theme.cream
            anchors.verticalCenter: parent.verticalCenter
        }
        Toggle {
            objectName: "BTN_LeftHand"
            on: pages.machine.isLeftHanded
            scale: 0.8
        }
    }
    CloseButton {
        objectName: "BTN_ClosePaytable" + pages.machine.tag
        x: 1684
        y: 110
        scale: 0.8
    }
}
