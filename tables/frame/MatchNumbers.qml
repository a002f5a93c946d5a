import QtQuick
import shell

// What a player can tell the support about: the match before, and below it this one.
Column {
    id: numbers

    property string last
    property string current

    width: 410
    Repeater {
        model: 2
        Label {
            required property int index
            readonly property string number: index ? numbers.current : numbers.last
            visible: number
            text: number ? Texts.get("MATCH_NUMBER", number) : ""
            size: 24
            minimumPixelSize: 12  // whole, or it is of no use
            strong: false
            color: index ? Theme.chips : Theme.mist
            opacity: 0.8
            width: parent.width
        }
    }
}
