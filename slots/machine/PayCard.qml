import QtQuick
import shell
import slots

// What a symbol pays; for a special one, in words, what it does.
Item {
    id: card

    required property MachineController machine
    property string symbol
    property var pays: []       // what 1, 2, 3 … alike pay
    property string name
    property string words

    readonly property var look: machine.look

    width: 525
    height: 240

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 8
        line: card.words ? 6 : 0
        surface: Surface {
            light: card.look.strip[1]
            dark: card.words ? card.look.light : Qt.tint(card.look.strip[1], Qt.alpha(card.look.strip[0], 0.45))
            rim: Theme.gold
            edge: card.look.strip[2]
        }
    }
    MachinePicture {
        machine: card.machine
        name: card.symbol
        width: 206
        height: 206
        x: 10
        y: 12
    }
    Column {
        visible: !card.words
        x: 234
        anchors.verticalCenter: parent.verticalCenter
        spacing: 4
        Repeater {
            model: card.pays.map((pays, index) => [index + 1, pays]).filter(pay => pay[1]).reverse()
            Row {
                id: pay
                required property var modelData
                required property int index
                spacing: 16
                Flat {
                    width: 50
                    height: 50
                    line: 0
                    color: card.look.bar[0]
                    anchors.verticalCenter: parent.verticalCenter
                    Label {
                        text: pay.modelData[0]
                        size: 32
                        color: Theme.cream
                        anchors.centerIn: parent
                    }
                }
                Label {
                    text: Texts.amount(pay.modelData[1])
                    size: pay.index ? 44 : 54
                    color: card.look.ink
                    width: 200
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
    Label {
        visible: card.words
        text: card.name
        size: 40
        color: card.look.ink
        x: 226
        y: 16
        width: 280
    }
    Label {
        visible: card.words
        text: card.words
        size: 32
        strong: false
        color: card.look.ink
        x: 226
        y: 66
        width: 284
        height: 160
        wrapMode: Text.WordWrap
        lineHeight: 0.95
    }
}
