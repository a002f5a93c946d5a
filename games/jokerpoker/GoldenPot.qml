import QtQuick
import shell

// The sign that hangs from the lights: what the golden card brings. For a moment it tells who else has just got it.
Item {
    id: pot

    property real amount: 0
    property bool isHot: false  // it can fall
    property string winner

    width: 800
    height: 233

    Picture {
        name: "potsign"
        width: parent.width
        height: parent.height
    }
    Picture {
        name: "card-golden"
        width: 124
        height: 177
        x: 62
        y: 42
        rotation: -9
        antialiasing: true
        Flat {
            visible: !pot.isHot
            anchors.fill: parent
            radius: 12
            line: 0
            color: Qt.alpha(Theme.dark, 0.5)
        }
    }
    Label {
        text: Texts.get("JOKPOK_POT")
        visible: !pot.winner
        size: 30
        x: 208
        y: 74
        width: 510
        height: 36
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        property real shown: pot.amount
        visible: !pot.winner
        text: Texts.amount(Math.round(shown))
        size: 66
        color: Theme.chips
        raised: true
        x: 208
        y: 106
        width: 510
        horizontalAlignment: Text.AlignHCenter
        Behavior on shown { NumberAnimation { duration: 1000 } }
    }
    Label {
        visible: pot.winner
        text: pot.winner ? Texts.get("JOKPOK_POT_WON", pot.winner) : ""
        size: 40
        color: Theme.chips
        wrapMode: Text.WordWrap
        x: 218
        y: 66
        width: 490
        height: 110
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
