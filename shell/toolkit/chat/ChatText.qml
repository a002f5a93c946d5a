import QtQuick
import shell

// A chat message as it was sent, with its emoji, after its sender's name in colour.
Label {
    property string sender
    property color senderColor: Theme.isOnPaper(this) ? Theme.skyEdge : Theme.chips
    property string message

    text: SafeText.chat(sender, senderColor, message)
    textFormat: Text.StyledText
    strong: false
    wrapMode: Text.Wrap
    elide: Text.ElideNone
}
