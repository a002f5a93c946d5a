import QtQuick
import shell
import tute

// Four kings or four horses: it fills the screen, and the round is over.
Item {
    id: banner

    property int tutes: 0

    visible: opacity > 0
    opacity: 0
    onTutesChanged: {
        if (tutes > 0)
            show.restart();
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.55
    }
    Picture {
        id: rays
        name: "rays"
        size: 1500
        opacity: 0.8
        anchors.centerIn: parent
    }
    Picture {
        id: ribbon
        name: "banner-gold"
        width: 1080
        height: 246
        anchors.centerIn: parent
        Label {
            text: Texts.get("TUTE")
            size: 130
            raised: true
            color: Theme.cream
            width: parent.width
            height: 214
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    SequentialAnimation {
        id: show
        ParallelAnimation {
            NumberAnimation {
                target: banner
                property: "opacity"
                from: 0
                to: 1
                duration: 200
            }
            NumberAnimation {
                target: ribbon
                property: "scale"
                from: 0.2
                to: 1
                duration: 400
                easing.type: Easing.OutBack
            }
            NumberAnimation {
                target: rays
                property: "rotation"
                from: -20
                to: 0
                duration: 400
            }
        }
        NumberAnimation {
            target: rays
            property: "rotation"
            to: 40
            duration: 1800
        }
        NumberAnimation {
            target: banner
            property: "opacity"
            to: 0
            duration: 300
        }
    }
}
