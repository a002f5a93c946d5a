import QtQuick
import shell
import belote

// King and queen of trumps are played: the first is called belote, the second rebelote.
Item {
    id: banner

    property int called: 0
    property int shown: 1

    visible: ribbon.scale > 0
    onCalledChanged: {
        if (called === 0)
            return;
        shown = called;
        show.restart();
    }

    Picture {
        id: ribbon
        name: "banner-gold"
        width: 860
        height: 196
        scale: 0
        anchors.centerIn: parent
        Label {
            text: Texts.get(banner.shown === 1 ? "BELOTE_ANNOUNCEMENT_BELOTE" : "BELOTE_ANNOUNCEMENT_REBELOTE")
            size: 92
            raised: true
            color: Theme.cream
            width: parent.width
            height: 170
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
            duration: 300
            easing.type: Easing.OutBack
        }
        PauseAnimation { duration: 700 }
        NumberAnimation {
            target: ribbon
            property: "scale"
            to: 0
            duration: 200
            easing.type: Easing.InBack
        }
    }
}
