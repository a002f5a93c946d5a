import QtQuick
import shell

// The heading of a screen or panel.
Label {
    id: title

    size: Theme.title
    raised: !Theme.isOnPaper(title)
    horizontalAlignment: Text.AlignHCenter
}
