import QtQuick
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
        SequentialAnimation on y {
            loops: Animation.Infinite
            running: prize.visible
            NumberAnimation {
                from: Theme.floatHeight
                to: -Theme.floatHeight
                duration: Theme.floating / 2
                easing.type: Easing.InOutSine
            }
            NumberAnimation {
                to: Theme.floatHeight
                duration: Theme.floating / 2
                easing.type: Easing.InOutSine
            }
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
