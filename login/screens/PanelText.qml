import QtQuick
import shell

// A sentence on a sign-in screen's paper.
Label {
    width: parent.width
    strong: false
    lineHeight: 1.1
    wrapMode: Text.WordWrap
    horizontalAlignment: Text.AlignHCenter
}
