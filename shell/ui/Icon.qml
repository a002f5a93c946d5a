import QtQuick
import shell

// A tool's sign, by its name in the Phosphor icons: "house", "gear", "chat-circle-dots".
Text {
    required property string name
    property int size: 48
    property bool line: false  // drawn as a line instead of filled

    text: name ? name + (line ? "-bold" : "-fill") : ""
    color: Theme.cream
    font.family: line ? "Phosphor-Bold" : "Phosphor-Fill"
    font.pixelSize: size
    textFormat: Text.PlainText
}
