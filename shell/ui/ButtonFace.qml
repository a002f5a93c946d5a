import QtQuick
import shell

// What a GameButton looks like. Larger controls show it where they are pressed.
Item {
    id: face

    property string text
    property string rank: "primary"
    property string icon
    property bool lineIcon: false
    property string picture
    property int size: Theme.action
    property bool busy: false
    property real sink: 0

    readonly property int padding: 32
    readonly property bool onPaper: Theme.isOnPaper(face)
    readonly property Surface surface: {
        if (!enabled)
            return onPaper ? Surfaces.offOnPaper : Surfaces.off;
        if (rank === "quiet")
            return onPaper ? Surfaces.quietOnPaper : Surfaces.quiet;
        return rank === "secondary" ? Surfaces.secondary : Surfaces.primary;
    }

    readonly property real signsWidth: (picture ? sign.width + content.spacing : 0)
        + (icon ? tool.width + content.spacing : 0)
    readonly property real textWidth: Math.ceil(natural.advanceWidth) + 2

    implicitWidth: signsWidth + textWidth + 2 * (padding + Theme.inside)
    implicitHeight: 104

    Behavior on sink {
        NumberAnimation { duration: Theme.press }
    }

    TextMetrics {
        id: natural
        text: face.text
        font.family: Theme.strongFont
        font.pixelSize: face.size
    }
    Shadow {
        visible: face.enabled && face.rank !== "quiet"
        drop: 4
        opacity: 0.3
    }
    Plate {
        anchors.fill: parent
        surface: face.surface
        radius: Theme.buttonRadius
        lip: Theme.buttonLip
        line: Theme.rim
        sink: face.sink
    }
    Row {
        id: content
        opacity: face.busy ? 0 : 1
        anchors.centerIn: parent
        anchors.verticalCenterOffset: face.sink - Theme.buttonLip / 2
        spacing: 18
        Loader {
            id: sign
            active: face.picture
            visible: active
            anchors.verticalCenter: parent.verticalCenter
            sourceComponent: Picture {
                name: face.picture
                size: 64
                opacity: face.enabled ? 1 : 0.5
            }
        }
        Loader {
            id: tool
            active: face.icon
            visible: active
            anchors.verticalCenter: parent.verticalCenter
            sourceComponent: Icon {
                name: face.icon
                line: face.lineIcon
                size: face.size * 1.2
                color: face.surface.text
            }
        }
        Label {
            visible: text
            width: Math.min(face.textWidth, face.width - face.signsWidth - 2 * face.padding)
            height: face.height - Theme.buttonLip - 2 * Theme.inside
            text: face.text
            size: face.size
            color: face.surface.text
            fontSizeMode: Text.Fit
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            lineHeight: 0.9
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Loader {
        active: face.busy
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -Theme.buttonLip / 2
        sourceComponent: Spinner { color: face.surface.text }
    }
}
