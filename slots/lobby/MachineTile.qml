import QtQuick
import engine
import shell
import slots

// A machine to choose. The platform tells its picture; around a featured one lights are running.
Pressable {
    id: tile

    required property var machine
    property string note  // level, size or time left
    property string logo  // over the picture; only missions have one
    property bool off: machine.status === "locked" || machine.status === "soon"
    readonly property bool featured: machine.isFeatured && !off

    objectName: machine.name
    enabled: !off
    width: 432
    height: 588
    scale: pressed ? 0.87 / 0.97 : 1
    Behavior on scale { NumberAnimation { duration: 100 } }

    Loader {  // a long press takes its files off the device
        active: tile.machine.isRemovable
        sourceComponent: LongPressButtonController {
            objectName: tile.objectName + "_Hold"
            seconds: 0.75
        }
    }
    Shadow { drop: 14 }
    Plate {
        anchors.fill: parent
        radius: 40
        lip: 12
        line: 0
        surface: Surface {
            light: tile.off ? "#6E7FA8" : tile.featured ? "#FFE27A" : Theme.line
            dark: tile.off ? "#46567E" : tile.featured ? "#F0930F" : Theme.raised
            edge: tile.off ? "#1C2748" : tile.featured ? "#8A4206" : Theme.hollow
        }
    }
    RemotePicture {
        id: remote
        address: tile.machine.picture
        shownSize: 588
        retries: 3
    }
    Item {
        id: inside
        readonly property int frame: tile.featured ? 26 : 10
        x: frame
        y: frame
        width: parent.width - 2 * frame
        height: parent.height - 2 * frame - 12

        Flat {
            anchors.fill: parent
            radius: tile.featured ? 22 : 32
            line: 0
            color: Theme.hollow
        }
        PaintedPicture {
            image: remote.image
            anchors.fill: parent
            crop: true
            radius: tile.featured ? 22 : 32
            tint: tile.off ? "#7F8AB0" : "white"
            opacity: empty ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: 250 } }
        }
        RemotePicture {
            id: logoPicture
            address: tile.logo
            shownSize: 280
            retries: 3
        }
        PaintedPicture {
            visible: tile.logo !== ""
            image: logoPicture.image
            width: 280
            height: 280
            x: (parent.width - width) / 2
            y: 60
        }
        CandyText {
            visible: tile.logo !== ""
            text: Texts.get("SLOTS_MISSIONS")
            size: 84
            width: parent.width + 20
            height: 130
            x: -10
            y: 350
        }
        Icon {
            visible: tile.machine.status === "soon"
            name: "lock-simple"
            size: 150
            color: Qt.alpha(Theme.cream, 0.5)
            anchors.centerIn: parent
        }
        Title {  // until the picture is there
            visible: remote.size.width === 0 && tile.machine.title !== ""
            text: tile.machine.title
            width: parent.width - 24
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
            anchors.centerIn: parent
        }
        Flat {
            visible: tile.off
            anchors.fill: parent
            radius: 32
            line: 0
            color: Qt.alpha("#4A5880", 0.45)
        }
    }
    Repeater {  // every third lamp is on, and they run
        model: tile.featured ? 34 : 0
        Picture {
            required property int index
            readonly property real along: (index + 0.5) / 34 * 2 * (406 + 550)
            name: (index + lights.step) % 3 ? "lamp-off" : "lamp-on"
            size: 44
            x: 13 + (along < 406 ? along : along < 956 ? 406 : along < 1362 ? 1362 - along : 0) - size / 2
            y: 13 + (along < 406 ? 0 : along < 956 ? along - 406 : along < 1362 ? 550 : 1912 - along) - size / 2
        }
    }
    Sway {
        id: lights
        readonly property int step: Math.floor(phase * 3)
        duration: 900
        running: tile.featured
    }
    Meter {
        visible: tile.machine.status === "loading"
        value: tile.machine.progress
        width: parent.width - 80
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 100
    }
    Flat {
        visible: tile.note !== "" && tile.machine.status !== "loading"
        width: pill.width + 52
        height: 68
        radius: 34
        color: tile.featured ? Theme.danger : Qt.alpha(Theme.night, 0.92)
        line: 4
        borderColor: tile.featured ? Theme.cream : tile.off ? "#93A3CC" : Theme.line
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height - 104
        Row {
            id: pill
            anchors.centerIn: parent
            spacing: 10
            Icon {
                name: ({ remote: "download-simple", locked: "lock-simple" })[tile.machine.status] ?? "clock"
                size: 38
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: tile.note
                size: 36
                color: Theme.cream
            }
        }
    }
}
