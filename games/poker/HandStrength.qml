import QtQuick
import shell

// The name of my hand, and how much of its strength is mine: what the others have, too, lies on the table.
Plate {
    id: panel

    property string name
    property int strength: 0  // in percent
    readonly property bool isFolded: name === "POK_HAND_FOLDED"

    width: 384
    height: 156
    radius: 26
    lip: 5
    line: Theme.rim
    surface: Surface {
        light: "#2C52A8"
        dark: "#17326F"
        rim: Theme.line
        edge: Theme.hollow
    }
    onNameChanged: {
        if (name)
            beating.restart();
    }
    SequentialAnimation {
        id: beating
        NumberAnimation {
            target: hand
            property: "scale"
            to: Math.max(1, Math.min(1.2, 336 / hand.implicitWidth))
            duration: 300
            easing.type: Easing.OutBack
        }
        NumberAnimation {
            target: hand
            property: "scale"
            to: 1
            duration: 300
            easing.type: Easing.OutBack
        }
    }
    Label {
        id: hand
        text: panel.name ? Texts.get(panel.name) : ""
        size: 34
        transformOrigin: Item.Left
        x: 24
        y: panel.isFolded ? 52 : 16
        width: parent.width - 48
    }
    Label {
        visible: !panel.isFolded
        text: Texts.get("POKER_FROM_HAND")
        size: Theme.least
        strong: false
        color: Theme.mist
        x: 24
        y: 66
        width: parent.width - 140
    }
    Label {
        visible: !panel.isFolded
        text: Texts.get("PERCENT", panel.strength)
        size: 34
        color: Theme.turn
        anchors.right: parent.right
        anchors.rightMargin: 24
        y: 62
    }
    Meter {
        visible: !panel.isFolded
        value: panel.strength / 100
        x: 24
        y: 112
        width: parent.width - 48
        Behavior on value {
            NumberAnimation { duration: 300 }
        }
    }
}
