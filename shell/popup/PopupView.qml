import QtQuick
import shell

// What a PopupController shows: its words, then the answers.
PopupFrame {
    id: frame

    required property PopupController popup

    controller: popup
    title: frame.popup.title
    closable: frame.popup.needsCross
    closedBeside: frame.popup.isClosedBeside

    onBack: {
        if (!closable && !closedBeside)
            choices.takeOnly();
    }

    Image {
        id: picture
        source: frame.popup.picture
        visible: status === Image.Ready
        width: parent.width
        height: visible ? Math.min(420, implicitHeight) : 0
        fillMode: Image.PreserveAspectFit
    }
    Label {
        readonly property real others: choices.height + frame.gap
            + (picture.visible ? picture.height + frame.gap : 0)
            + (toggle.visible ? toggle.height + frame.gap : 0)
        text: frame.popup.description
        visible: text
        width: parent.width
        height: Math.min(implicitHeight, frame.bodyHeight - others)
        fontSizeMode: Text.Fit
        strong: false
        size: 42
        lineHeight: 1.15
        wrapMode: Text.WordWrap
        horizontalAlignment: Text.AlignHCenter
    }
    Spinner {
        visible: frame.popup.isDescriptionWaiting
        color: Theme.ink
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Row {
        id: toggle
        visible: frame.popup.toggle
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Toggle { objectName: "TGL_Show" }
        Label {
            text: frame.popup.toggle
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Choices {
        id: choices
        deny: frame.popup.denyButton
        accept: frame.popup.mainButton
        isWaiting: frame.popup.isButtonWaiting
    }
}
