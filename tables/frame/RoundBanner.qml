import QtQuick
import shell

// Celebrates a rare end of a round: it grows for half a second, the table darkens, and it stays for one and a half.
Item {
    id: banner

    property string text
    property bool shown

    anchors.fill: parent
    visible: show.running

    onShownChanged: {
        if (shown)
            show.restart();
    }

    Rectangle {
        id: veil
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
            text: banner.text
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
        PropertyAction { target: veil; property: "visible"; value: false }
        NumberAnimation {
            target: ribbon
            property: "scale"
            from: 0
            to: 1
            duration: 500
            easing.type: Easing.OutBack
        }
        PropertyAction { target: veil; property: "visible"; value: true }
        PauseAnimation { duration: 1500 }
    }
}
