import QtQuick
import shell

// A square button: an icon for a tool, a picture for a place or a reward.
Pressable {
    id: button

    property string icon
    property bool lineIcon: false
    property string picture
    property string badge

    readonly property bool onPaper: Theme.isOnPaper(button)
    readonly property Surface surface: {
        if (!enabled)
            return onPaper ? Surfaces.offOnPaper : Surfaces.off;
        return onPaper ? Surfaces.toolOnPaper : Surfaces.tool;
    }

    implicitWidth: Theme.control
    implicitHeight: Theme.control

    Plate {
        id: face
        anchors.fill: parent
        surface: button.surface
        radius: Theme.buttonRadius
        lip: 6
        line: Theme.rim
        sink: button.sink
        Behavior on sink {
            NumberAnimation { duration: Theme.press }
        }
    }
    Item {
        anchors.fill: parent
        anchors.topMargin: face.sink
        anchors.bottomMargin: face.lip - face.sink
        visible: !button.busy
        Loader {
            active: button.icon
            anchors.centerIn: parent
            sourceComponent: Icon {
                name: button.icon
                line: button.lineIcon
                size: 52
                color: button.surface.text
            }
        }
        Loader {
            active: button.picture
            anchors.centerIn: parent
            sourceComponent: Picture {
                name: button.picture
                size: 70
                opacity: button.enabled ? 1 : 0.5
            }
        }
    }
    Loader {
        active: button.busy
        anchors.centerIn: parent
        sourceComponent: Spinner { color: button.surface.text }
    }
    Badge {
        text: button.badge
        anchors.right: parent.right
        anchors.rightMargin: -12  // a long one grows to the left
        anchors.verticalCenter: parent.top
        anchors.verticalCenterOffset: 8
    }
    FocusRing {
        control: button
        radius: Theme.buttonRadius + 8
    }
}
