import QtQuick
import shell

// A button of one of three ranks: "primary" (gold, one a screen), "secondary" or "quiet".
// Its text shrinks, then wraps, when the button is too narrow for it.
Pressable {
    id: button

    property alias text: face.text
    property alias rank: face.rank
    property alias icon: face.icon
    property alias lineIcon: face.lineIcon
    property alias picture: face.picture
    property alias size: face.size

    implicitWidth: face.implicitWidth
    implicitHeight: face.implicitHeight

    ButtonFace {
        id: face
        anchors.fill: parent
        busy: button.busy
        sink: button.sink
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
