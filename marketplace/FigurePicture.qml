import QtQuick
import shell
import marketplace

// A picture of the shop, and a spinner until it is drawn.
Item {
    id: figure

    property alias subject: picture.subject  // what it shows, in whatever colour
    property alias key: picture.key
    property alias crop: picture.crop
    property alias radius: picture.radius

    DrawnFigure {
        id: picture
        anchors.fill: parent
        opacity: empty ? 0 : 1
        Behavior on opacity {
            NumberAnimation { duration: 300 }
        }
    }
    Loader {
        active: picture.empty && figure.visible
        anchors.centerIn: parent
        sourceComponent: Spinner { color: Theme.sky }
    }
}
