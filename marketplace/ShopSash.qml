import QtQuick
import shell

// "New" or "Offer" across a tile's corner.
Picture {
    id: sash

    property string text

    visible: text
    width: 186
    height: 56
    fillMode: Image.Stretch
    x: -16
    y: -14
    Label {
        text: sash.text
        size: 28
        raised: true
        color: Theme.cream
        x: 24
        width: parent.width - 48
        height: parent.height * 0.84
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
