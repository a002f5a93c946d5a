import QtQuick
import shell

// A switch. `on` is what the screen knows; a press shows the other side at once and tells the code.
Touchable {
    id: toggle

    property bool on: false
    property bool shown: on

    implicitWidth: 128
    implicitHeight: 72
    opacity: enabled ? 1 : 0.5
    onOnChanged: shown = on
    onClicked: {
        shown = !shown;
        toggle.toggle(shown);
    }

    Rectangle {
        anchors.fill: parent
        radius: height / 2
        color: toggle.shown ? Theme.success : Theme.off
        border.width: 4
        border.color: toggle.shown ? Theme.successEdge : Theme.offEdge

        Rectangle {
            readonly property int margin: 8
            x: toggle.shown ? parent.width - width - margin : margin
            y: margin
            width: height
            height: parent.height - 2 * margin
            radius: height / 2
            color: "white"
            Behavior on x {
                NumberAnimation {
                    duration: Theme.slide
                    easing.type: Easing.OutCubic
                }
            }
        }
    }
    FocusRing {
        control: toggle
        radius: height / 2
    }
}
