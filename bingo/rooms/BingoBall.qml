import QtQuick
import shell
import bingo

// A numbered ball. Each fifteen numbers share a colour.
Picture {
    id: ball

    property int number: 0

    name: "ball-" + ["red", "gold", "green", "blue", "violet", "teal"][Math.floor((Math.max(1, number) - 1) / 15)]
    antialiasing: true

    Label {
        text: ball.number
        size: ball.width * 0.39
        color: Theme.ink
        anchors.centerIn: parent
    }
}
