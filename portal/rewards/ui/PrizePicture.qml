import QtQuick
import engine
import shell

// What has been won, floating, with sparks around it.
Item {
    id: prize

    property alias name: picture.name
    property int size: 320
    property bool emptying: false  // it shrinks as it is handed out

    width: 520
    height: 360

    Item {
        width: prize.size
        height: prize.size
        anchors.horizontalCenter: parent.horizontalCenter
        scale: prize.emptying ? 0.55 : 1
        Behavior on scale {
            NumberAnimation {
                duration: 3800
                easing.type: Easing.InQuad
            }
        }
        y: Theme.floatHeight * sway.wave
        Sway {
            id: sway
            duration: Theme.floating
        }
        Picture {
            id: picture
            name: "chips"
            size: prize.size
        }
    }
    Twinkles {
        anchors.fill: parent
        visible: !prize.emptying
    }
}
