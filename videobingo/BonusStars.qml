import QtQuick
import shell

// What lies in the bonus bar, and ten stars: the last one brings the wheel.
Item {
    id: bonus

    property var bar: ({})  // size, filled, prize
    readonly property int stars: Math.min(10, bar.size ?? 10)

    width: 412
    height: 236

    MachinePlate {
        anchors.fill: parent
        radius: 34
    }
    Label {
        text: Texts.get("VIDEOBINGO_BONUS")
        size: 32
        x: 26
        y: 16
        width: 140
        height: 52
        verticalAlignment: Text.AlignVCenter
    }
    Label {
        text: Texts.amount(bonus.bar.prize ?? 0)
        size: 44
        color: Theme.chips
        raised: true
        x: 170
        y: 16
        width: 216
        height: 52
        horizontalAlignment: Text.AlignRight
        verticalAlignment: Text.AlignVCenter
    }
    Repeater {
        model: bonus.stars
        Item {
            required property int index
            x: 24 + (index % 5) * 74
            y: 76 + Math.floor(index / 5) * 72
            width: 68
            height: 68
            Flat {
                anchors.fill: parent
                anchors.margins: 5
                color: Qt.alpha(Theme.dark, 0.5)
                line: 3
                borderColor: Qt.alpha(Theme.gold, 0.4)
            }
            Picture {
                visible: parent.index < (bonus.bar.filled ?? 0) * bonus.stars / (bonus.bar.size ?? 10)
                name: "star"
                size: 66
                anchors.centerIn: parent
            }
        }
    }
}
