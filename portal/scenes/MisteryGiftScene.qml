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
                rotation: -8 * Math.sin(4 * Math.PI * shaking.part) * (1 - shaking.part / 2)
                scale: 1 + 0.08 * Math.sin(Math.PI * shaking.part)
                Sway {  // something inside wants out, after a pause
                    id: shaking
                    readonly property real part: Math.max(0, 1 - (1 - phase) * duration / 450)
                    duration: gift.isOpening ? 450 : 1350
                    running: gift.isShown
                    step: 16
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
