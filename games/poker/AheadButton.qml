import QtQuick
import shell

// Something that is done as soon as it is my turn, if its box is ticked.
ChoiceButton {
    property bool on: false

    width: 304
    icon: on ? "check-circle" : "circle"
}
