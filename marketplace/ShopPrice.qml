import QtQuick
import shell

// What something costs, with its price before an offer struck through.
Row {
    id: row

    property real price
    property real before
    property int size: 42
    property color color: Theme.chips
    property color quiet: Theme.mist
    property color strike: Theme.dangerOnNight
    property bool raised: false

    spacing: 10

    Picture {
        name: "chip-gold"
        size: row.size + 4
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        visible: row.before > row.price
        text: Texts.amount(row.before)
        size: row.size * 0.72
        strong: false
        color: row.quiet
        anchors.verticalCenter: parent.verticalCenter
        Rectangle {
            width: parent.width + 8
            height: 3
            color: row.strike
            anchors.centerIn: parent
        }
    }
    Label {
        text: row.price > 0 ? Texts.amount(row.price) : Texts.get("FREE")
        size: row.size
        raised: row.raised
        color: row.color
        anchors.verticalCenter: parent.verticalCenter
    }
}
