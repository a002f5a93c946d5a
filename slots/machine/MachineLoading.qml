import QtQuick
import shell
import portal

// A machine is on its way: its tile in the light, one bar that never goes back, and a tip.
Item {
    id: loading

    property string thumbnail
    property string tip
    property real value: 0

    RemotePicture {
        id: remote
        address: loading.thumbnail
        shownSize: 620
        retries: 2
    }
    Item {
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Sunburst {
            lit: !picture.empty
            size: 1300
            x: 310
            y: -240
        }
        Picture {
            visible: picture.empty
            name: "slots"
            size: 320
            x: 800
            y: 250
        }
        PaintedPicture {
            id: picture
            image: remote.image
            width: 460
            height: 620
            radius: 40
            crop: true
            x: 730
            y: 110
            opacity: empty ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: 250 } }
        }
        Meter {
            value: loading.value
            width: 960
            x: 480
            y: 800
        }
        Label {
            text: loading.tip
            size: 40
            strong: false
            raised: true
            color: Theme.cream
            x: 260
            y: 890
            width: 1400
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
