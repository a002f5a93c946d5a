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
            visible: picture.empty && !remote.isMissing
            anchors.centerIn: parent
        }
        Pressable {
            id: banner
            objectName: "BTN_Offer"
            width: 1150
            height: 700
            anchors.centerIn: parent
            Loader {  // a picture of our own, in place of one that can't be had
                active: remote.isMissing
                anchors.fill: parent
                sourceComponent: Plate {
                    radius: 48
                    line: 6
                    surface: Surfaces.coral
                    Picture {
                        name: "glow"
                        size: 820
                        x: 390
                        y: -60
                    }
                    Picture {
                        name: "caller"
                        width: 600
                        height: 672
                        x: 20
                        y: 22
                    }
                    Picture {
                        name: "pack-6"
                        width: 540
                        height: 440
                        x: 570
                        y: 130
                    }
                }
            }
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
