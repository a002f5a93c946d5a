import QtQuick
import shell

// A few words in the middle of the table for one, with a button or two where it asks something.
Panel {
    id: card

    property string text
    property string yes
    property string yesName
    property string no
    property string noName

    width: 780
    height: chrome + (text ? 110 : 0) + (yes ? 150 : 0) + (text || yes ? 0 : 20)
    anchors.centerIn: parent

    Label {
        text: card.text
        size: 56
        y: 20
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        visible: card.yes
        spacing: 30
        y: (card.text ? 110 : 0) + 24
        anchors.horizontalCenter: parent.horizontalCenter
        QuietButton {
            objectName: card.noName
            visible: card.no
            text: card.no
            width: 320
        }
        PrimaryButton {
            objectName: card.yesName
            text: card.yes
            width: 340
        }
    }
}
