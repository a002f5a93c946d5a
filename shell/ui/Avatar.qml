import QtQuick
import shell

// A player's face in a round frame: one of the app's pictures, a photo that the code has, or a figure without a face.
// While it is their turn, `turn` is the time left from 1 to 0, shown as a ring that goes yellow and then red; otherwise it
// is below 0.
Item {
    id: avatar

    property string picture
    property alias photo: face.image
    property color tint: Theme.sky
    property int size: 120
    property bool framed: true  // in gold
    property real turn: -1

    readonly property bool inTurn: turn >= 0

    width: size
    height: size

    Flat {
        anchors.fill: parent
    }
    Plate {
        visible: !avatar.inTurn
        anchors.fill: parent
        anchors.margins: avatar.size * 0.03
        surface: avatar.framed ? Surfaces.goldFrame : Surfaces.blueFrame
        radius: height / 2
    }
    Plate {
        anchors.fill: parent
        anchors.margins: avatar.size * 0.1
        radius: height / 2
        surface: Surface {
            light: Qt.lighter(avatar.tint, 1.35)
            dark: Qt.darker(avatar.tint, 1.2)
        }
    }
    Icon {
        visible: !avatar.picture && face.opacity < 1
        name: "user"
        size: avatar.size * 0.5
        opacity: 0.85
        anchors.centerIn: parent
    }
    PaintedPicture {
        id: face
        crop: true
        radius: height / 2
        visible: !empty
        opacity: empty ? 0 : 1
        anchors.fill: parent
        anchors.margins: avatar.size * 0.1
        Behavior on opacity {
            enabled: targetValue > 0
            NumberAnimation { duration: Theme.photoIn }
        }
    }
    Picture {
        name: avatar.picture
        size: avatar.size * 0.72
        anchors.centerIn: parent
        anchors.verticalCenterOffset: avatar.size * 0.02
    }
    Ring {
        visible: avatar.inTurn
        anchors.fill: parent
        anchors.margins: avatar.size * 0.02
        thickness: avatar.size * 0.08
        value: avatar.turn
        color: Theme.timeLeft(avatar.turn)
        track: Theme.track
    }
}
