import QtQuick
import shell

// The mirror ball with its round window: a sign, the newest ball, or one that is on offer. For a big chance a shutter lies
// over it and opens in three steps; lamps count them.
Pressable {
    id: drum

    property string sign: "star"  // until the first ball
    property int ball: 0
    property bool lucky: false
    property int shutter: 0   // 1 shut, 2 a gap: the ball's colour, 3 half open: its first digit; 0 gone
    property string price     // on a plate below
    property string priceTitle
    property bool free: false
    property int lamps: 0
    property int lit: 0

    readonly property real unit: width / 720

    width: 420
    height: width

    Picture {
        name: "mirrorball"
        size: drum.width
    }
    MachineBall {
        visible: drum.ball > 0 || drum.lucky
        number: drum.ball
        lucky: drum.lucky
        text: drum.shutter === 3 && drum.ball > 9 ? Math.floor(drum.ball / 10) + "?" : drum.shutter ? "?" : drum.ball
        size: 330 * drum.unit
        anchors.centerIn: parent
    }
    Picture {
        visible: drum.ball === 0 && !drum.lucky && drum.shutter === 0
        name: drum.sign
        size: 250 * drum.unit
        anchors.centerIn: parent
    }
    Picture {
        visible: drum.shutter > 0
        name: drum.shutter > 0 ? "shutter-" + drum.shutter : ""
        size: 392 * drum.unit
        anchors.centerIn: parent
    }
    Repeater {
        model: drum.lamps
        Picture {
            required property int index
            readonly property real angle: (index - (drum.lamps - 1) / 2) * 0.42
            name: index < drum.lit ? "lamp-on" : "lamp-off"
            size: 150 * drum.unit
            x: drum.width / 2 + Math.sin(angle) * 296 * drum.unit - width / 2
            y: drum.height / 2 - Math.cos(angle) * 296 * drum.unit - height / 2
        }
    }
    Plate {
        visible: drum.price
        width: 320
        height: 108
        anchors.horizontalCenter: parent.horizontalCenter
        y: drum.height - 104
        radius: 30
        lip: 8
        line: 4
        surface: drum.free ? Surfaces.buy : Surfaces.night
        Column {
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -4
            Label {
                text: drum.priceTitle
                size: 28
                color: Theme.cream
                width: 290
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                text: drum.price
                size: 44
                color: Theme.chips
                width: 290
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}
