import QtQuick
import engine
import shell
import bingo

Scene {
    BingoOfferController { id: offer }
    Showeable {
        controller: offer
        onBack: cross.press()

        MouseArea {
            anchors.fill: parent
            onClicked: cross.press()
        }
        Spinner {
            visible: picture.empty
            anchors.centerIn: parent
        }
        Pressable {
            id: banner
            objectName: "BTN_Offer"
            width: 1150
            height: 700
            anchors.centerIn: parent
            PaintedPicture {
                id: picture
                image: remote.image
                radius: 48
                anchors.fill: parent
                opacity: empty ? 0 : 1
                Behavior on opacity { NumberAnimation { duration: 300 } }
            }
            RemotePicture {
                id: remote
                address: offer.picture
            }
        }
        PrimaryButton {
            objectName: "BTN_Shop"
            text: Texts.get("OUT_OF_CHIPS_BUY")
            anchors.horizontalCenter: parent.horizontalCenter
            y: banner.y + banner.height - height / 2
        }
        CloseButton {
            id: cross
            objectName: "BTN_Close"
            x: banner.x + banner.width - width / 2
            y: banner.y - height / 2
        }
    }
}
