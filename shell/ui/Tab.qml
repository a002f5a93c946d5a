import QtQuick
import shell

// One of several views to choose from; the current one is gold.
Pressable {
    id: tab

    property string text
    property bool current: false

    implicitWidth: label.implicitWidth + 72
    implicitHeight: 80

    Rectangle {
        anchors.fill: parent
        radius: height / 2
        color: tab.current ? Theme.gold : Qt.alpha(tone, 0.14)
        border.width: Theme.rim
        border.color: tab.current ? Theme.goldRim : Qt.alpha(tone, 0.3)
        readonly property color tone: Theme.isOnPaper(tab) ? Theme.ink : "white"
    }
    Label {
        id: label
        text: tab.text
        width: Math.min(Math.ceil(implicitWidth), tab.width - 2 * Theme.gap)
        color: tab.current || Theme.isOnPaper(tab) ? Theme.ink : Theme.cream
        anchors.centerIn: parent
    }
    FocusRing {
        control: tab
        radius: height / 2
    }
}
