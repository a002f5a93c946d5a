import QtQuick
import engine
import shell

Scene {
    PopupController { id: popup }
    PopupFrame {
        controller: popup
        title: popup.title
        closable: popup.needsCross
        closedBeside: popup.isClosedBeside

        Image {
            source: popup.picture
            visible: status === Image.Ready
            width: parent.width
            height: visible ? Math.min(420, implicitHeight) : 0
            fillMode: Image.PreserveAspectFit
        }
        Label {
            text: popup.description
            visible: text
            width: parent.width
            strong: false
            size: 42
            lineHeight: 1.15
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
        Spinner {
            visible: popup.isDescriptionWaiting
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Row {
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
            deny: popup.denyButton
            accept: popup.mainButton
            isWaiting: popup.isButtonWaiting
        }
    }
}
