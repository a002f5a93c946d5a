import QtQuick
import shell

// An empty seat: a press invites a friend.
Pressable {
    id: seat

    property string text
    property color sideColor: "#8FE8BB"
    property bool lit: false  // friends are being chosen for it

    width: 250
    height: 232

    Picture {
        visible: seat.lit
        name: "glow"
        size: 380
        anchors.horizontalCenter: parent.horizontalCenter
        y: -116
    }
    Flat {
        width: 148
        height: width
        x: 51
        color: seat.lit ? Theme.gold : Theme.success
        line: 7
        borderColor: seat.lit ? Theme.cream : seat.sideColor
        scale: seat.down ? 0.95 : 1
        Icon {
            name: "plus"
            line: true
            size: 76
            color: seat.lit ? Theme.ink : Theme.cream
            anchors.centerIn: parent
        }
    }
    Plate {
        y: 158
        width: parent.width
        height: 64
        radius: 32
        line: 3
        surface: Surface {
            light: "#2C52A8"
            dark: "#17326F"
            rim: seat.lit ? Theme.gold : seat.sideColor
        }
        Label {
            text: seat.text
            size: 30
            x: 16
            width: parent.width - 32
            height: parent.height
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    FocusRing {
        control: seat
        radius: 40
    }
}
