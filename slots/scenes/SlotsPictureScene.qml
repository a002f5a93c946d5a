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
        RemotePicture {
            id: cross
            address: notice.close
            shownSize: 112
        }
        RemotePicture {
            id: litCross
            address: notice.closeOver
            shownSize: 112
        }
        CloseButton {
            visible: own.empty
            anchors.horizontalCenter: picture.right
            anchors.verticalCenter: picture.top
        }
        PaintedPicture {  // a touch on it falls through to what closes all the same
            id: own
            image: pointer.hovered && litCross.size.width > 0 ? litCross.image : cross.image
            width: 112
            height: 112
            anchors.horizontalCenter: picture.right
            anchors.verticalCenter: picture.top
            HoverHandler { id: pointer }
        }
        PrimaryButton {
            objectName: "BTN_Download"
            visible: notice.invitesToApp
            text: Texts.get("SLOTS_GET_APP")
            icon: "download-simple"
            width: 620
            height: 120
            anchors.horizontalCenter: picture.horizontalCenter
            anchors.verticalCenter: picture.bottom
        }
    }
}
