import QtQuick
import shell

// The left third: me on a drum in a tent. `view` brings a part of me near: "face", "hat", "top", "legs" or "feet".
Item {
    id: stage

    property alias figure: me.image
    property string view
    property color skin: "#F6C9A6"
    property bool skinShown: true  // not while I look at what I own
    property bool busy: false
    property bool violet: false    // the wardrobe

    // How near, and which part of the figure (0 its top, 1 its soles) then stands in the middle.
    readonly property var near: ({
        face: [1.9, 0.25], hat: [1.5, 0.27], top: [1.26, 0.41], legs: [1.4, 0.72], feet: [2, 0.86]
    })[view] ?? [1, 0.5]

    clip: true

    Picture {
        name: stage.violet ? "shop-tent-violet" : "shop-tent"
        width: parent.width
        height: parent.height
        fillMode: Image.Stretch
    }
    Item {
        id: group
        width: 396
        height: 792
        x: (parent.width - width) / 2
        y: stage.view ? parent.height / 2 - stage.near[0] * stage.near[1] * height : parent.height - 810
        scale: stage.near[0]
        transformOrigin: Item.Top
        Behavior on scale {
            NumberAnimation {
                id: zoom
                duration: 300
                easing.type: Easing.OutCubic
            }
        }
        Behavior on y {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutCubic
            }
        }

        Picture {
            name: "shop-drum"
            width: 560
            height: 172
            anchors.horizontalCenter: parent.horizontalCenter
            y: 722
        }
        PaintedPicture {
            id: me
            anchors.fill: parent
            anchors.margins: zoom.running ? 0.01 : 0  // after the zoom it is drawn anew, sharp
            opacity: stage.busy ? 0.35 : 1
            Behavior on opacity {
                NumberAnimation { duration: 300 }
            }
        }
    }
    Spinner {
        visible: stage.busy
        size: 120
        anchors.centerIn: parent
    }
    Pressable {
        objectName: "BTN_SkinColor"
        visible: stage.skinShown
        width: Theme.control
        height: width
        x: Fit.left + 28
        y: parent.height - 124
        Plate {
            anchors.fill: parent
            radius: height / 2
            surface: Surfaces.tool
            lip: 6
            line: Theme.rim
            sink: parent.sink
        }
        Flat {
            width: 60
            height: width
            color: stage.skin
            line: 4
            borderColor: Theme.cream
            anchors.centerIn: parent
            anchors.verticalCenterOffset: parent.sink - 3
        }
        FocusRing {
            control: parent
            radius: height / 2
        }
    }
}
