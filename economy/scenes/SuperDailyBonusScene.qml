import QtQuick
import engine
import shell
import portal
import economy

// The wheel that turns for money, dressed for the time of the year.
Scene {
    SuperDailyBonusController { id: bonus }

    WheelStage {
        id: stage
        wheel: bonus
        offer: offer
        onBack: {
            if (bonus.canClose)
                cross.clicked();
        }

        SeasonPictures { skin: bonus.skin }
        Picture {
            visible: bonus.itsLastChance && stage.isOffering
            name: "sash-red"
            width: 560
            height: 110
            fillMode: Image.Stretch
            x: stage.column + (stage.columnWidth - width) / 2
            y: 90
            Label {
                text: Texts.get("SUPERDAILYBONUS_LAST_CHANCE")
                size: 44
                raised: true
                color: Theme.cream
                x: 64
                width: parent.width - 2 * x
                height: 92
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
        }
        CloseButton {
            id: cross
            objectName: "BTN_CloseOffer"
            visible: bonus.canClose
            anchors.right: parent.right
            anchors.top: parent.top
            anchors.margins: Theme.edge
        }
    }
    Component {
        id: offer
        Column {
            spacing: Theme.tileGap
            Title {
                text: Texts.get("GET_UP_TO")
                size: 76
                width: parent.width
            }
            PrizeAmount {
                amount: bonus.mostChips
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: Texts.get("SUPERDAILYBONUS_MORECHIPS")
                size: Theme.action
                strong: false
                raised: true
                width: parent.width
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
            }
            Item {
                width: 1
                height: 1
            }
            PriceButton {
                objectName: "BTN_PaySpin"
                visible: bonus.isForSale
                price: Texts.get("SPIN_FOR_VALUE").replace("$value$", bonus.price).trim()
                busy: bonus.isPaying
                size: 52
                width: Math.min(parent.width, Math.max(520, implicitWidth))
                height: 132
                anchors.horizontalCenter: parent.horizontalCenter
                scale: 1.025 + 0.025 * calling.wave
                Sway {
                    id: calling
                    duration: 1000
                }
            }
        }
    }
}
