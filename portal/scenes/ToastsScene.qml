import QtQuick
import engine
import shell
import portal

Scene {
    persistent: true
    level: Levels.toast

    ToastsController { id: toast }
    Flat {
        readonly property int place: toast.isBelowBar ? 134 : 8  // above what large panels have to say

        width: words.width + 2 * Theme.tileGap
        height: words.height + Theme.gap
        radius: Theme.buttonRadius
        color: Theme.night
        borderColor: toast.isPositive ? Theme.success : Theme.danger
        line: 5
        anchors.horizontalCenter: parent.horizontalCenter
        y: toast.isShown ? place : 8 - height
        opacity: toast.isShown
        Behavior on y {
            NumberAnimation {
                duration: Theme.topBarIn
                easing.type: Easing.OutCubic
            }
        }
        Behavior on opacity {
            NumberAnimation { duration: Theme.topBarIn }
        }

        Row {
            id: words
            spacing: Theme.gap
            anchors.centerIn: parent
            Flat {
                visible: !toast.picture
                width: 46
                height: width
                color: toast.isPositive ? Theme.success : Theme.danger
                borderColor: color
                anchors.verticalCenter: parent.verticalCenter
                Icon {
                    name: toast.isCall ? "play" : toast.isPositive ? "check" : "x"
                    line: true
                    size: 28
                    anchors.centerIn: parent
                }
            }
            Picture {
                visible: toast.picture
                name: toast.picture
                size: 92
                anchors.verticalCenter: parent.verticalCenter
            }
            Column {
                spacing: 8
                anchors.verticalCenter: parent.verticalCenter
                Label {
                    text: toast.text
                    width: Math.min(Math.ceil(implicitWidth), 1500)
                    wrapMode: Text.WordWrap
                }
                Row {
                    visible: toast.picture
                    spacing: Theme.inside
                    ProgressBar {
                        value: toast.progress
                        width: 480
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Label { text: Math.floor(toast.progress * 100) + "%" }
                }
            }
            PrimaryButton {
                objectName: "BTN_Claim"
                visible: toast.canClaim
                text: Texts.get(toast.isCall ? "TO_THE_GAME" : "COLLECT")
                anchors.verticalCenter: parent.verticalCenter
                Aiming {}
            }
        }
    }
}
