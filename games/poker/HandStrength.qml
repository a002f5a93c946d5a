import QtQuick
import shell

// The name of my hand, and how strong it looks.
Plate {
    id: panel

    property string name
    property int strength: 0  // in percent
    readonly property bool isFolded: name === "POK_HAND_FOLDED"

    width: 384
    height: 126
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
            to: Math.max(1, Math.min(1.2, 240 / hand.implicitWidth))  // a long name must not touch the percentage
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
        y: panel.isFolded ? 38 : 20
        width: parent.width - (panel.isFolded ? 48 : 140)
    }
    Label {
        visible: !panel.isFolded
        text: Texts.get("PERCENT", panel.strength)
        size: 34
        color: Theme.turn
        anchors.right: parent.right
        anchors.rightMargin: 24
        y: 20
    }
    Meter {
        visible: !panel.isFolded
        value: panel.strength / 100
        x: 24
        y: 76
        width: parent.width - 48
        Behavior on value {
            NumberAnimation { duration: 300 }
        }
    }
}
