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
    isOnce: true
    onOnChanged: shown = on
    onClicked: {
        shown = !shown;
        toggle.toggle(shown);
    }

    Flat {
        anchors.fill: parent
        color: toggle.shown ? Theme.success : Theme.off
        line: 4
        borderColor: toggle.shown ? Theme.successEdge : Theme.offEdge

        Flat {
            readonly property int margin: 8
            x: toggle.shown ? parent.width - width - margin : margin
            y: margin
            width: height
            height: parent.height - 2 * margin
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
