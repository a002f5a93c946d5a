import QtQuick
import shell

// Chips that cost nothing more, below those to buy: what they are, a line about them, and the button that brings them.
Plate {
    id: gift

    property alias picture: picture.name
    property alias title: title.text
    property alias hint: hint.text
    property alias hintColor: hint.color
    property alias buttonName: button.objectName
    property alias buttonText: button.text
    property alias isReady: button.enabled
    property int textWidth: 520

    width: 1740
    height: 152
    radius: 40
    line: 3
    surface: Surface {
        light: "#1B3A80"
        dark: "#10265A"
        rim: Theme.line
    }

    Picture {
        name: "glow"
        size: 230
        x: -10
        y: -42
        opacity: 0.7
    }
    Picture {
        id: picture
        size: 132
        x: 40
        y: 4
    }
    Label {
        id: title
        size: 44
        raised: true
        x: 204
        y: 22
        width: gift.textWidth
    }
    Label {
        id: hint
        size: 32
        strong: false
        color: Theme.mist
        x: 204
        y: 82
        width: gift.textWidth
    }
    PrimaryButton {
        id: button
        size: 44
        width: 400
        height: 108
        x: parent.width - width - 28
        anchors.verticalCenter: parent.verticalCenter
    }
}
