import QtQuick
import shell

// A round button with its name below: what can be done with a player. "yes", "no", "on" or a plain one.
Pressable {
    id: deed

    property string icon
    property string text
    property string kind
    property int size: 96

    readonly property Surface surface: {
        if (!enabled)
            return Surfaces.off;
        return ({ yes: Surfaces.buy, no: Surfaces.coral, on: Surfaces.primary })[kind] ?? Surfaces.tool;
    }

    implicitWidth: size
    implicitHeight: size

    Plate {
        anchors.fill: parent
        radius: height / 2
        lip: 6
        line: Theme.rim
        surface: deed.surface
        sink: deed.sink
    }
    Icon {
        visible: !deed.busy
        name: deed.icon
        line: ["check", "x", "plus"].includes(deed.icon)
        size: deed.size * 0.52
        color: deed.surface.text ?? Theme.cream
        anchors.centerIn: parent
        anchors.verticalCenterOffset: deed.sink - 3
    }
    Loader {
        active: deed.busy
        anchors.centerIn: parent
        sourceComponent: Spinner {}
    }
    Label {
        text: deed.text
        size: 28
        width: deed.size + 54
        x: -27
        y: deed.size + 6
        horizontalAlignment: Text.AlignHCenter
    }
    FocusRing {
        control: deed
        radius: height / 2
    }
}
