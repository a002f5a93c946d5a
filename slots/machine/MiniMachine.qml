import QtQuick
import shell
import tables
import slots

// A small machine that plays beside the large one: its reels, and below them bet and spin.
Item {
    id: mini

    property alias machine: machine.controller
    property string tag
    property alias opens: machine.opens
    property bool isHidden: false
    property bool isSilent: false
    signal askedAgain  // it could not be opened

    readonly property real part: 246 / 937  // of the machine: its frame and the name above

    width: 418
    height: 328

    Item {
        width: parent.width
        height: 246
        clip: true

        SlotMachine {
            id: machine
            isMini: true
            tag: mini.tag
            scale: mini.part
            transformOrigin: Item.TopLeft
            x: mini.width / 2 - 960 * mini.part
            Binding {
                target: machine.controller
                property: "isHidden"
                value: mini.isHidden
            }
            Binding {
                target: machine.controller
                property: "isSilent"
                value: mini.isSilent
            }
        }
        Rectangle {
            anchors.fill: parent
            color: Theme.night
            opacity: machine.controller.isOpen ? 0 : 1
            visible: opacity > 0
            Behavior on opacity {
                NumberAnimation { duration: 300 }
            }
            ProgressBar {
                visible: !machine.controller.isBroken
                value: machine.controller.loaded
                width: 300
                anchors.centerIn: parent
            }
            Column {
                visible: machine.controller.isBroken
                spacing: 16
                anchors.centerIn: parent
                Words {
                    text: Texts.get("SLOTS_NOT_OPENED")
                    width: 380
                    horizontalAlignment: Text.AlignHCenter
                }
                IconButton {
                    objectName: "BTN_Again" + mini.tag
                    icon: "arrows-clockwise"
                    anchors.horizontalCenter: parent.horizontalCenter
                    onClicked: mini.askedAgain()
                }
            }
        }
    }
    Row {
        y: 248
        spacing: 6
        IconButton {
            objectName: "BetButtonDown" + mini.tag
            icon: "minus"
            lineIcon: true
            enabled: machine.controller.mayBet
            width: 74
            height: 80
        }
        Flat {
            width: 148
            height: 80
            radius: 22
            line: 3
            BetLeap {
                radius: 22
                leaps: machine.controller.leaps
            }
            Label {
                objectName: "TXT_Bet" + mini.tag
                text: machine.controller.isFree ? machine.controller.freeSpins : Texts.amount(machine.controller.stake)
                size: 38
                color: Theme.cream
                x: 8
                width: parent.width - 16
                height: parent.height
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
        }
        IconButton {
            objectName: "BetButtonUp" + mini.tag
            icon: "plus"
            lineIcon: true
            enabled: machine.controller.mayBet
            width: 74
            height: 80
        }
        GameButton {
            readonly property bool stops: machine.controller.isTurning || machine.controller.isAuto
            objectName: "SpinButton" + mini.tag
            rank: stops || machine.controller.canPay ? "primary" : "secondary"
            icon: stops ? "stop" : "arrows-clockwise"
            enabled: machine.controller.isOpen
            width: 100
            height: 80
            LongPressButtonController { objectName: "BTN_Auto" + mini.tag }
        }
    }
}
