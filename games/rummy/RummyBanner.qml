import QtQuick
import shell

// Celebrates a hand that went out in one turn: it grows for half a second and stays for one and a half.
Item {
    id: banner

    property bool shown

    anchors.fill: parent
    visible: show.running

    onShownChanged: {
        if (shown)
            show.restart();
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.55
    }
    Picture {
        id: ribbon
        name: "banner-gold"
        width: 1060
        height: 240
        anchors.centerIn: parent
        Label {
            text: Texts.get("RUMMY_BANNER")
            size: 104
            raised: true
            color: Theme.cream
            width: parent.width
            height: 208
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    SequentialAnimation {
        id: show
        NumberAnimation {
            target: ribbon
            property: "scale"
            from: 0
            to: 1
            duration: 500
            easing.type: Easing.OutBack
        }
        PauseAnimation { duration: 1500 }
    }
}
