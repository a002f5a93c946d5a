import QtQuick
import shell

// One of several views to choose from; the current one is gold.
Pressable {
    id: tab

    property string text
    property bool current: false

    readonly property bool onPaper: Theme.isOnPaper(tab)

    implicitWidth: label.implicitWidth + 72
    implicitHeight: 80

    Flat {
        anchors.fill: parent
        color: tab.current ? Theme.gold : tab.onPaper ? "white" : Qt.alpha("white", 0.2)
        line: Theme.rim
        borderColor: tab.current ? Theme.goldRim : tab.onPaper ? Theme.paperEdge : Qt.alpha("white", 0.33)
    }
    Label {
        id: label
        text: tab.text
        width: Math.min(Math.ceil(implicitWidth), tab.width - 2 * Theme.gap)
        color: tab.current || tab.onPaper ? Theme.ink : Theme.cream
        height: tab.height
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        anchors.centerIn: parent
    }
    FocusRing {
        control: tab
        radius: height / 2
    }
}
