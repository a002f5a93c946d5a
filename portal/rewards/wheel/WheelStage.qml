import QtQuick
import engine
import shell
import portal

// What both prize wheels show: the wheel at the left; at the right what to do, and then what has been won.
Showeable {
    id: stage

    required property WheelController wheel

    property Component offer: null  // in the place of the words, until the wheel may turn

    readonly property bool hasWon: wheel.won >= 0
    readonly property bool isOffering: offerPlace.active
    readonly property int column: 1150  // where the words begin
    readonly property int columnWidth: width - column - 2 * Theme.edge

    controller: wheel

    PrizeVeil {}
    Sunburst {
        lit: stage.hasWon
        size: 1300
        anchors.centerIn: prizeWheel
    }
    PrizeWheel {
        id: prizeWheel
        wheel: stage.wheel
        x: 130
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: 14
    }
    Column {
        x: stage.column
        width: stage.columnWidth
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.edge

        Loader {
            id: offerPlace
            active: stage.offer !== null && !stage.wheel.canSpin && !stage.wheel.isSpinning && !stage.hasWon
            visible: active
            width: parent.width
            sourceComponent: stage.offer
        }
        Title {
            visible: !stage.isOffering
            text: stage.hasWon ? Texts.get("WHEEL_WON") : stage.wheel.title
            size: Theme.hero
            width: parent.width
            wrapMode: Text.WordWrap
            lineHeight: 0.95
        }
        Label {
            visible: !stage.hasWon && !stage.isOffering && text
            text: stage.wheel.subtitle
            size: Theme.action
            strong: false
            raised: true
            width: parent.width
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
        }
        PrizeAmount {
            id: won
            visible: stage.hasWon
            text: stage.wheel.prize
            scale: stage.hasWon ? 1 : 0.8
            anchors.horizontalCenter: parent.horizontalCenter
            Behavior on scale {
                NumberAnimation {
                    duration: 450
                    easing.type: Easing.OutBack
                }
            }
        }
        Item {  // one place for both buttons
            visible: !stage.isOffering
            width: parent.width
            height: 132

            PrimaryButton {
                id: spin
                objectName: "BTN_Spin"
                text: Texts.get("WHEEL_SPIN")
                visible: stage.wheel.canSpin
                size: 52
                width: Math.min(parent.width, Math.max(480, implicitWidth))
                height: parent.height
                anchors.horizontalCenter: parent.horizontalCenter
                scale: 1.025 + 0.025 * calling.wave
                Sway {
                    id: calling
                    duration: 1000
                }
            }
            PrimaryButton {
                objectName: "BTN_Collect"
                text: Texts.get("COLLECT")
                visible: stage.wheel.canCollect
                size: 52
                width: Math.min(parent.width, Math.max(480, implicitWidth))
                height: parent.height
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    QuietButton {
        objectName: "BTN_Skip"
        text: Texts.get("SKIP")
        visible: stage.wheel.canSkip
        anchors.right: parent.right
        anchors.top: parent.top
        anchors.margins: Theme.edge
    }
    PrizeConfetti {
        thrown: stage.hasWon
        x: prizeWheel.x + prizeWheel.width / 2
        y: prizeWheel.y + prizeWheel.height / 2
    }
    FlyingChips {
        flying: stage.wheel.isCollecting
        from: Qt.point(stage.column + stage.columnWidth / 2, 560)
    }
}
