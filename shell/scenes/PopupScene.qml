import QtQuick
import engine
import shell

Scene {
    PopupController { id: popup }
    PopupFrame {
        id: frame
        controller: popup
        title: popup.title
        closable: popup.needsCross
        closedBeside: popup.isClosedBeside

        Image {
            id: picture
            source: popup.picture
            visible: status === Image.Ready
            width: parent.width
            height: visible ? Math.min(420, implicitHeight) : 0
            fillMode: Image.PreserveAspectFit
        }
        Label {
            readonly property real others: choices.height + frame.gap
                + (picture.visible ? picture.height + frame.gap : 0)
                + (toggle.visible ? toggle.height + frame.gap : 0)
            text: popup.description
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
            visible: popup.isDescriptionWaiting
            color: Theme.ink
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Row {
            id: toggle
            visible: popup.toggle
            spacing: Theme.gap
            anchors.horizontalCenter: parent.horizontalCenter
            Toggle { objectName: "TGL_Show" }
            Label {
                text: popup.toggle
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Choices {
            id: choices
            deny: popup.denyButton
            accept: popup.mainButton
            isWaiting: popup.isButtonWaiting
        }
    }
}
