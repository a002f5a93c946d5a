import QtQuick
import shell

// What a panel says: sentences in its middle, in lines of much the same length.
Label {
    width: EvenLines.width(text, font.family, size, parent.width)
    strong: false
    size: 42
    lineHeight: 1.15
    wrapMode: Text.WordWrap
    horizontalAlignment: Text.AlignHCenter
    anchors.horizontalCenter: parent.horizontalCenter
}
