import QtQuick
import shell
import slots

// A new level has opened a machine: its card slides in beside the reels, and play goes on.
Item {
    id: card

    property real outside: 1920  // where the window ends
    readonly property bool isShown: fresh.isShown

    width: 250
    height: 590
    x: fresh.isShown ? outside - width - 4 : outside + 20
    visible: x < outside
    Behavior on x {
        NumberAnimation {
            duration: 400
            easing.type: Easing.OutCubic
        }
    }

    NewMachinesController { id: fresh }

    Shadow { drop: 14 }
    Plate {
        anchors.fill: parent
        radius: 40
        lip: 10
        line: 5
        surface: Surface {
            light: "#3F73DC"
            dark: Theme.deep
            rim: Theme.gold
            edge: Theme.hollow
        }
    }
    MouseArea { anchors.fill: parent }
    Label {
        text: Texts.get("SLOTS_NEW_MACHINE")
        size: 32
        color: Theme.chips
        raised: true
        x: 16
        width: 218
        y: 16
        horizontalAlignment: Text.AlignHCenter
    }
    RemotePicture {
        id: remote
        address: fresh.picture
        shownSize: 396
        retries: 2
    }
    Flat {
        x: 15
        y: 66
        width: 220
        height: 396
        radius: 28
        color: Theme.hollow
        line: 0
    }
    PaintedPicture {
        image: remote.image
        crop: true
        radius: 24
        x: 20
        y: 71
        width: 210
        height: 386
    }
    Title {
        visible: remote.size.width === 0
        text: fresh.title
        x: 20
        y: 200
        width: 210
        wrapMode: Text.WordWrap
        horizontalAlignment: Text.AlignHCenter
    }
    Meter {
        visible: fresh.progress >= 0
        value: fresh.progress
        width: 190
        x: 30
        y: 420
    }
    SecondaryButton {
        objectName: "BTN_PlayNew"
        text: fresh.isRemote ? (fresh.size > 0 ? Texts.get("SLOTS_SIZE", fresh.size) : Texts.get("SLOTS_GET")) : Texts.get("SLOTS_PLAY")
        icon: fresh.isRemote ? "download-simple" : ""
        enabled: fresh.progress < 0
        size: 34
        width: 220
        height: 96
        x: 15
        y: 474
    }
    IconButton {
        objectName: "BTN_CloseNew"
        icon: "x"
        lineIcon: true
        width: 76
        height: 76
        x: 176
        y: -62
    }
}
