import QtQuick
import shell
import portal

// The offer's picture, and beneath it how long it still stands.
Pressable {
    id: button

    required property OfferButtonComponent offer

    implicitWidth: 124
    implicitHeight: Theme.control

    RemotePicture {
        id: remote
        shownSize: 70
        address: button.offer.thumbnail
        retries: 2
    }
    Plate {
        id: face
        anchors.fill: parent
        surface: Surfaces.hue("violet")
        radius: Theme.buttonRadius
        lip: 6
        line: Theme.rim
        sink: button.sink
        Behavior on sink {
            NumberAnimation { duration: Theme.press }
        }
    }
    Item {
        width: parent.width
        height: parent.height
        y: face.sink

        Picture {  // a gem, until the offer's own has come
            name: "gem"
            size: 58
            y: 3
            visible: remote.size.width === 0
            anchors.horizontalCenter: parent.horizontalCenter
        }
        PaintedPicture {
            image: remote.image
            width: 70
            height: 58
            y: 3
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: button.offer.timeLeft || Texts.get("HUD_OFFER")
            size: 24
            raised: true
            x: 6
            y: 58
            width: parent.width - 2 * x
            horizontalAlignment: Text.AlignHCenter
        }
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
