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

    RemotePicture {
        id: remote
        address: frame.popup.picture
        onChanged: {
            if (size.width > 0)
                frame.comeAgain();
        }
    }
    PaintedPicture {
        id: picture
        image: remote.image
        visible: !empty
        radius: Theme.buttonRadius
        width: parent.width
        height: Math.min(420, width * remote.size.height / Math.max(1, remote.size.width))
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
