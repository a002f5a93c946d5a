import QtQuick
import shell
import portal

// The slot machines' jackpots, one after the other.
Pressable {
    id: jackpot

    required property HUDSlotsView slots

    implicitWidth: 400
    implicitHeight: 96

    Loader {
        anchors.fill: parent
        active: jackpot.visible
        sourceComponent: Item {
            Plate {
                anchors.fill: parent
                surface: Surfaces.plaque
                radius: Theme.buttonRadius
                line: Theme.rim
                lip: 6
            }
            Column {
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -3
                width: parent.width - 2 * Theme.gap
                opacity: jackpot.slots.isJackpotShown
                Behavior on opacity {
                    NumberAnimation { duration: 500 }
                }
                Label {
                    text: Texts.get(jackpot.slots.jackpotName)
                    size: Theme.least
                    color: Theme.mist
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: 8
                    Picture {
                        name: "chip-gold"
                        size: 40
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Label {
                        text: Texts.amount(jackpot.slots.jackpotAmount)
                        size: 36
                        color: Theme.chips
                    }
                }
            }
        }
    }
    FocusRing {
        control: jackpot
        radius: Theme.buttonRadius + 8
    }
}
