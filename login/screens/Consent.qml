import QtQuick
import shell

// Something to agree to; a tap on the words switches it too.
Item {
    id: consent

    property alias name: toggle.objectName
    property alias text: words.text
    property alias on: toggle.on

    width: parent.width
    height: Math.max(toggle.height, words.height)

    Touchable {
        anchors.fill: parent
        isOnce: true
        activeFocusOnTab: false
        onClicked: toggle.clicked()
    }
    Toggle {
        id: toggle
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        id: words
        strong: false
        size: 30
        wrapMode: Text.WordWrap
        anchors.left: toggle.right
        anchors.leftMargin: Theme.gap
        anchors.right: parent.right
        anchors.verticalCenter: parent.verticalCenter
    }
}
