import QtQuick
import shell
import slots

// A new level has opened a machine: its card slides in beside the reels, and play goes on.
Item {
    id: card

    property real outside: 1920  // where the window ends
    property alias hasRoom: fresh.hasRoom

    width: 250
    height: 394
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
        y: 14
        horizontalAlignment: Text.AlignHCenter
    }
    RemotePicture {
        id: remote
        address: fresh.picture
        shownSize: 396
        retries: 2
    }
    Flat {
        x: 39
        y: 58
        width: 172
        height: 230
        radius: 28
        color: Theme.hollow
        line: 0
    }
    PaintedPicture {
        image: remote.image
        radius: 24
        x: 43
        y: 62
        width: 164
        height: 222
    }
    Title {
        visible: remote.size.width === 0
        text: fresh.title
        x: 40
        y: 130
        width: 170
        wrapMode: Text.WordWrap
        horizontalAlignment: Text.AlignHCenter
    }
    Meter {
        visible: fresh.progress >= 0
        value: fresh.progress
        width: 150
        x: 50
        y: 250
    }
    SecondaryButton {
        objectName: "BTN_PlayNew"
        text: fresh.isRemote ? (fresh.size > 0 ? Texts.get("SLOTS_SIZE", fresh.size) : Texts.get("SLOTS_GET")) : Texts.get("SLOTS_PLAY")
        icon: fresh.isRemote ? "download-simple" : ""
        enabled: fresh.progress < 0
        size: 34
        width: 220
        height: 82
        x: 15
        y: 298
    }
    IconButton {
        objectName: "BTN_CloseNew"
        icon: "x"
        lineIcon: true
        width: 76
        height: 76
        x: 174
        y: -56
    }
}
