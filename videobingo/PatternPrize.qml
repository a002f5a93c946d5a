import QtQuick
import shell

// What a pattern pays: its shape in its own colour, its name, how many times the bet, and how much that is now.
Item {
    id: prize

    property var shape: ({})  // as the controller tells it
    property color color: Theme.gold
    property real bet: 0
    property var lacks: []

    width: 400
    height: 366

    Plate {
        anchors.fill: parent
        radius: 32
        lip: 8
        line: 4
        surface: Surface {
            light: "#3B2386"
            dark: "#221056"
            rim: prize.color
            edge: "#12062E"
        }
    }
    PatternShape {
        of: prize.shape
        color: prize.color
        lacks: prize.lacks
        cell: 50
        x: (parent.width - width) / 2
        y: 28
    }
    PatternName {
        shape: prize.shape
        size: 36
        x: 16
        y: 200
        width: parent.width - 32
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Texts.amount(prize.bet * (prize.shape.pays ?? 0))
        size: 54
        color: Theme.chips
        raised: true
        x: 16
        y: 244
        width: parent.width - 32
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Texts.get("VIDEOBINGO_TIMES", Texts.amount(prize.shape.pays ?? 0))
        size: 28
        strong: false
        color: Theme.mist
        x: 16
        y: 312
        width: parent.width - 32
        horizontalAlignment: Text.AlignHCenter
    }
    Picture {
        visible: Boolean(prize.shape.isBonus)
        name: "record-gold"
        size: 104
        x: parent.width - 118
        y: 198
    }
}
