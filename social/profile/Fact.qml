import QtQuick
import shell
import social

// Something that a player is proud of.
Plate {
    id: fact

    property string picture
    property string value
    property string name

    width: 356
    height: 124
    radius: 32
    line: 3
    surface: People.sunk

    Picture {
        name: fact.picture
        size: 84
        x: 20
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        text: fact.value
        size: 42
        color: Theme.chips
        x: 120
        y: 16
        width: parent.width - x - 16
    }
    Label {
        text: fact.name
        size: 28
        strong: false
        color: Theme.mist
        x: 120
        y: 70
        width: parent.width - x - 16
    }
}
