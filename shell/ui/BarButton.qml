import QtQuick
import shell

// A place in the bottom bar: its picture, its name, and what is new there. A photo that the code has takes the
// picture's place.
Pressable {
    id: button

    property string text
    property string picture
    property alias photo: photo.image
    property string badge
    property bool divided: true  // from the one to its left

    implicitWidth: 464
    implicitHeight: 124

    Rectangle {
        visible: button.divided
        x: -1
        width: 3
        height: 66
        color: Theme.line
        opacity: 0.6
        anchors.verticalCenter: parent.verticalCenter
    }
    Row {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: button.sink
        spacing: 20
        Item {
            id: art
            width: 92
            height: 92
            anchors.verticalCenter: parent.verticalCenter
            Picture {
                name: button.picture
                size: parent.width
                visible: photo.opacity < 1
            }
            PaintedPicture {
                id: photo
                anchors.fill: parent
                opacity: empty ? 0 : 1
                Behavior on opacity {
                    enabled: targetValue > 0
                    NumberAnimation { duration: Theme.photoIn }
                }
            }
            Badge {
                text: button.badge
                anchors.right: parent.right
                anchors.rightMargin: -14
                anchors.top: parent.top
                anchors.topMargin: -6
            }
        }
        Label {
            text: button.text
            size: 38
            raised: true
            width: Math.min(Math.ceil(implicitWidth), button.width - art.width - 3 * parent.spacing)
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    FocusRing {
        control: button
        anchors.margins: 4
        radius: Theme.buttonRadius
    }
}
