import QtQuick
import shell
import portal

// What a live-ops popup shows: its words, then the answers.
PopupFrame {
    id: frame

    required property LiveOpsPopupController popup

    readonly property real answers: choices.height + gap + (toggle.visible ? toggle.height + gap : 0)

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
        // What the words leave of the height; a mere strip of a picture is not worth its place.
        readonly property real room: frame.bodyHeight - frame.answers - frame.gap - words.implicitHeight
        readonly property real natural: Math.min(remote.size.height,
                                                 parent.width * remote.size.height / Math.max(1, remote.size.width))
        image: remote.image
        visible: !empty && room >= 120
        radius: Theme.buttonRadius
        width: parent.width
        height: Math.min(360, natural, room)
    }
    Words {
        id: words
        text: frame.popup.description
        visible: text
        height: Math.min(implicitHeight, frame.bodyHeight - frame.answers - (picture.visible ? picture.height + frame.gap : 0))
        fontSizeMode: Text.Fit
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
