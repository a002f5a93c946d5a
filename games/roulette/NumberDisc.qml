import QtQuick
import shell

// A number on its colour.
Flat {
    id: disc

    property int number: 0
    property bool isBright: false
    readonly property var reds: [1, 3, 5, 7, 9, 12, 14, 16, 18, 19, 21, 23, 25, 27, 30, 32, 34, 36]

    height: width
    color: number === 0 ? "#17A865" : reds.includes(number) ? "#DE2F4B" : "#1B2349"
    line: isBright ? width / 15 : 3
    borderColor: isBright ? Theme.gold : Qt.alpha(Theme.cream, 0.5)
    Label {
        text: disc.number
        size: disc.width * 0.5
        color: Theme.cream
        anchors.centerIn: parent
    }
}
