import QtQuick
import engine
import shell
import portal

// A wrapped gift that cannot wait to be opened. A video opens it.
Scene {
    readonly property int margin: (height - 1080) / 2  // on screens that are higher

    MisteryGiftController { id: gift }

    Showeable {
        controller: gift
        onBack: {
            if (cross.visible)
                cross.clicked();
        }

        PrizeVeil {}
        Sunburst {
            lit: gift.isShown
            anchors.centerIn: box
        }
        Title {
            text: Texts.get("GIFT_TITLE")
            size: Theme.hero
            y: margin + 138
            width: parent.width - 2 * 220
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: Texts.get("GIFT_DESCRIPTION")
            size: Theme.action
            strong: false
            raised: true
            y: margin + 250
            width: parent.width - 2 * 220
            horizontalAlignment: Text.AlignHCenter
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Item {
            id: box
            width: 560
            height: 420
            y: margin + 380
            anchors.horizontalCenter: parent.horizontalCenter
            Picture {
                id: wrapped
                name: "gift"
                size: 320
                anchors.centerIn: parent
                transformOrigin: Item.Bottom
                SequentialAnimation on rotation {  // something inside wants out
                    running: gift.isShown
                    loops: Animation.Infinite
                    PauseAnimation { duration: gift.isOpening ? 0 : 900 }
                    NumberAnimation { to: -7; duration: 70 }
                    NumberAnimation { to: 7; duration: 110 }
                    NumberAnimation { to: -5; duration: 100 }
                    NumberAnimation { to: 4; duration: 90 }
                    NumberAnimation { to: 0; duration: 80 }
                }
                SequentialAnimation on scale {
                    running: gift.isShown
                    loops: Animation.Infinite
                    PauseAnimation { duration: gift.isOpening ? 0 : 900 }
                    NumberAnimation { to: 1.08; duration: 180 }
                    NumberAnimation {
                        to: 1
                        duration: 270
                        easing.type: Easing.OutBack
                    }
                }
            }
            Twinkles { anchors.fill: parent }
        }
        PrimaryButton {
            objectName: "CollectButton"
            text: Texts.get("GIFT_OPEN")
            icon: "play"
            busy: gift.isLoading || gift.isOpening
            size: 48
            width: Math.max(520, implicitWidth)
            height: 124
            y: margin + 876
            anchors.horizontalCenter: parent.horizontalCenter
        }
        CloseButton {
            id: cross
            visible: !gift.isLoading
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: Theme.edge
        }
    }
}
