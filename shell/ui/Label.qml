import QtQuick
import shell

// All text: ink on paper, cream elsewhere. One line shrinks in a narrower
// width, then ends in dots; with a wrapMode it keeps its size.
Text {
    id: label

    property int size: Theme.body
    property bool strong: true   // false for sentences
    property bool raised: false  // a dark copy below, for text on colour

    color: Theme.isOnPaper(label) ? Theme.ink : Theme.cream
    font.family: strong ? Theme.strongFont : Theme.plainFont
    font.pixelSize: size
    fontSizeMode: wrapMode === Text.NoWrap ? Text.HorizontalFit : Text.FixedSize
    minimumPixelSize: Math.min(size, Theme.squeezed)
    elide: Text.ElideRight
    textFormat: Text.PlainText
    // What has shrunk stays in the middle of its line.
    verticalAlignment: wrapMode === Text.NoWrap ? Text.AlignVCenter : Text.AlignTop

    Loader {
        active: label.raised
        z: -1
        y: Math.max(2, label.size * 0.06)
        sourceComponent: Text {
            width: label.width
            height: label.height
            text: label.text
            color: Theme.shadow
            opacity: 0.45
            font.family: label.font.family
            font.pixelSize: label.fontInfo.pixelSize  // the copy need not find the size that fits once more
            elide: label.elide
            wrapMode: label.wrapMode
            lineHeight: label.lineHeight
            maximumLineCount: label.maximumLineCount
            horizontalAlignment: label.horizontalAlignment
            verticalAlignment: label.verticalAlignment
            textFormat: Text.PlainText
        }
    }
}
