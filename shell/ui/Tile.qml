import QtQuick
import engine
import shell

// A game to choose. Its state is "ready", "remote" (to be downloaded, with its size), "loading" (with its progress, which
// ends in "done" or "failed") or "locked". A removable one has a button named like the tile plus "_Remove". A photo that
// the code has takes the picture's place. A tall tile has room for a second picture, and both may float.
Pressable {
    id: tile

    property string title
    property string picture
    property alias photo: photo.image
    property string effect
    property bool floats: false
    property string hue: "blue"
    property string status: "ready"
    property string downloadSize
    property real progress: 0
    property bool removable: false
    property string badge
    property int pictureHeight: height - 106
    default property alias content: extra.data

    readonly property Surface surface: Surfaces.hue(hue)

    implicitWidth: 351
    implicitHeight: 294

    Shadow { drop: 12 }
    Plate {
        id: face
        anchors.fill: parent
        surface: tile.surface
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: 4
        sink: tile.sink
        Behavior on sink {
            NumberAnimation { duration: Theme.press }
        }
    }
    Item {
        y: face.sink
        width: parent.width
        height: parent.height

        Item {
            anchors.fill: parent
            anchors.margins: 5
            clip: true
            Picture {
                name: "rays"
                size: 360
                opacity: 0.34
                x: (parent.width - width) / 2
                y: art.y + (art.height - height) / 2 - 5
            }
        }
        Item {
            id: art
            y: tile.badge ? 40 : 16
            width: tile.width - (tile.floats ? 32 : 56)
            height: tile.pictureHeight + 16 - y
            opacity: ["ready", "done"].includes(tile.status) ? 1 : 0.5
            anchors.horizontalCenter: parent.horizontalCenter
            Item {
                width: parent.width
                height: parent.height
                y: tile.floats ? Theme.floatHeight * sway.wave : 0
                Sway {
                    id: sway
                    duration: Theme.floating
                    running: tile.floats
                }
                Picture {
                    width: parent.width
                    height: (tile.effect ? 0.58 : 1) * parent.height
                    name: tile.picture
                    visible: photo.opacity < 1
                }
                PaintedPicture {
                    id: photo
                    width: parent.width
                    height: (tile.effect ? 0.58 : 1) * parent.height
                    opacity: empty ? 0 : 1
                    Behavior on opacity {
                        enabled: targetValue > 0
                        NumberAnimation { duration: Theme.photoIn }
                    }
                }
                Picture {
                    visible: name
                    name: tile.effect
                    width: 0.86 * parent.width
                    height: 0.38 * parent.height
                    anchors.horizontalCenter: parent.horizontalCenter
                    anchors.bottom: parent.bottom
                }
            }
        }
        Label {
            text: tile.title
            size: 42
            raised: true
            color: Theme.cream
            x: 16
            y: parent.height - 90
            width: parent.width - 2 * x
            height: 76
            fontSizeMode: Text.Fit
            wrapMode: Text.WordWrap
            maximumLineCount: 2
            lineHeight: 0.85
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
        Item {
            id: extra
            anchors.fill: parent
        }
        Loader {
            anchors.centerIn: art
            sourceComponent: ({ remote: size, loading: progress, done: progress, failed: progress, locked: lock })[tile.status] ?? null
        }
        Badge {
            text: tile.badge
            size: 30
            anchors.horizontalCenter: parent.horizontalCenter
            anchors.verticalCenter: parent.top
            anchors.verticalCenterOffset: 10
        }
    }
    Touchable {
        objectName: tile.objectName + "_Remove"
        visible: tile.removable
        width: 60
        height: width
        anchors.right: parent.right
        anchors.rightMargin: 14
        y: 14
        onClicked: press()
        Flat {
            anchors.fill: parent
            color: Qt.alpha(Theme.night, Theme.plaqueShade)
        }
        Icon {
            name: "trash-simple"
            size: 34
            anchors.centerIn: parent
        }
    }
    FocusRing {
        control: tile
        radius: Theme.tileRadius + 8
    }

    Component {
        id: size
        Pill {
            objectName: "IMG_Download"
            icon: "download-simple"
            text: tile.downloadSize
        }
    }
    Component {
        id: progress
        Flat {
            id: disc
            objectName: "IMG_Progress"

            readonly property string end: ({ done: "check", failed: "x" })[tile.status] ?? ""
            readonly property color endColor: tile.status === "done" ? Theme.success : Theme.danger

            width: 132
            height: width
            color: Qt.alpha(Theme.night, Theme.plaqueShade)
            Ring {
                anchors.fill: parent
                anchors.margins: 8
                thickness: 13
                value: disc.end ? 1 : tile.progress
                color: disc.end ? disc.endColor : Theme.gold
                track: Theme.track
            }
            Label {
                text: disc.end ? "" : Math.floor(tile.progress * 100 + 0.001) + "%"
                color: Theme.cream
                anchors.centerIn: parent
            }
            Icon {
                name: disc.end
                line: true
                size: 60
                color: disc.endColor
                anchors.centerIn: parent
            }
            SequentialAnimation on opacity {
                running: disc.end
                PauseAnimation { duration: Theme.verdict }
                NumberAnimation {
                    to: 0
                    duration: Theme.verdictOut
                }
            }
        }
    }
    Component {
        id: lock
        Flat {
            width: 104
            height: width
            color: Qt.alpha(Theme.night, Theme.plaqueShade)
            Picture {
                name: "lock"
                size: 68
                anchors.centerIn: parent
            }
        }
    }
}
