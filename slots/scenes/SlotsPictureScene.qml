import QtQuick
import engine
import shell
import slots

Scene {
    id: scene
    SlotsPictureController { id: notice }
    Showeable {
        controller: notice
        onBack: beside.press()

        Control {
            id: beside
            objectName: "BTN_Close"
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                onClicked: beside.press()
            }
        }
        PaintedPicture {
            id: picture
            image: notice.picture
            radius: Theme.panelRadius
            crop: true
            width: 1300
            height: 800
            anchors.centerIn: parent
        }
        CloseButton {
            anchors.horizontalCenter: picture.right
            anchors.verticalCenter: picture.top
        }
    }
}
