import QtQuick
import engine
import shell
import economy

Scene {
    id: scene

    OfferDialogController { id: dialog }

    KeyFence {
        anchors.fill: parent
        closed: dialog.isShown
        onBack: veil.press()

        Rectangle {
            anchors.fill: parent
            color: Theme.dark
            opacity: Theme.popupShade * picture.part
        }
        Control {
            id: veil
            objectName: "BTN_CloseVeil"
            anchors.fill: parent
            MouseArea {
                anchors.fill: parent
                hoverEnabled: true
                onClicked: veil.press()
            }
        }
        Item {
            id: picture

            property real part: dialog.isShown ? 1 : 0
            readonly property point middle: Qt.point(scene.width / 2, scene.height / 2)
            readonly property point from: dialog.hasSpawnPoint ? dialog.spawnPoint : middle

            width: 1440
            height: 740
            x: from.x + (middle.x - from.x) * part - width / 2
            y: from.y + (middle.y - from.y) * part - height / 2
            scale: part
            opacity: Math.min(1, 3 * part)
            Behavior on part {
                NumberAnimation {
                    duration: 280
                    easing.type: Easing.OutCubic
                }
            }

            MouseArea { anchors.fill: parent }
            Shadow { drop: 18 }
            Plate {
                anchors.fill: parent
                surface: Surfaces.violet
                radius: Theme.panelRadius
                lip: Theme.panelLip
                line: 6
            }
            Item {
                anchors.fill: parent
                anchors.margins: 14
                clip: true
                Picture {
                    name: "rays"
                    size: 1500
                    opacity: 0.35
                    anchors.centerIn: parent
                }
            }
            Title {
                text: Texts.get("OFFER_DIALOG_TITLE")
                size: 76
                y: 54
                x: 90
                width: parent.width - 2 * x
            }
            Row {
                y: 190
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 40
                OfferStep {
                    number: 1
                    picture: "gem"
                    text: Texts.get("OFFER_DIALOG_LOOK")
                }
                OfferStep {
                    number: 2
                    picture: "chips"
                    text: Texts.get("OFFER_DIALOG_DOUBLE")
                }
                OfferStep {
                    number: 3
                    picture: "bell"
                    text: Texts.get("OFFER_DIALOG_HURRY")
                }
            }
            CloseButton {
                objectName: "BTN_CloseDialog"
                anchors.horizontalCenter: parent.right
                anchors.horizontalCenterOffset: -22
                anchors.verticalCenter: parent.top
                anchors.verticalCenterOffset: 22
            }
        }
    }
}
