import QtQuick
import shell
import engine
import portal

// The ladder of videos that pay: watched steps at the left, bigger prizes at the right.
Scene {
    RewardedVideoController { id: videos }

    WideFrame {
        id: frame
        controller: videos
        title: Texts.get("VIDEOS_TITLE")
        panelWidth: 1760
        panelHeight: 850

        Label {
            text: videos.restart
            size: Theme.body
            strong: false
            color: Theme.mist
            x: Theme.edge
            y: Theme.tileGap
            width: parent.width - count.width - 3 * Theme.edge
        }
        Pill {
            id: count
            text: videos.available
            icon: "television"
            anchors.right: parent.right
            anchors.rightMargin: Theme.edge
            y: Theme.gap
        }
        VideoLadder {
            id: ladder
            videos: videos
            x: 4
            y: 110
            width: parent.width - 8
            height: 380
        }
        PrimaryButton {
            objectName: "BTN_FreeChips"
            visible: videos.hasVideo && !videos.isCollecting
            busy: !videos.isReady
            text: Texts.get("VIDEOS_WATCH")
            icon: "play"
            size: 48
            width: Math.max(520, implicitWidth)
            height: 124
            y: 520
            anchors.horizontalCenter: parent.horizontalCenter
        }
        PrimaryButton {
            objectName: "BTN_Collect"
            visible: videos.toCollect > 0
            text: Texts.get("VIDEOS_COLLECT", videos.toCollect)
            picture: "chip-gold"
            size: 48
            width: Math.max(520, implicitWidth)
            height: 124
            y: 520
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            visible: !videos.hasVideo && !videos.toCollect && !videos.isCollecting
            text: Texts.get("VIDEOS_ALL_WATCHED")
            size: Theme.action
            y: 556
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
    }
    FlyingChips {
        flying: videos.isCollecting
        duration: 1700
        count: 16
        from: Qt.point(parent.width / 2, 860)
    }
}
