import QtQuick
import shell
import portal
import slots

// The slots' lobby: pages of four machines. A gift of free spins that waits for its machine lies below them.
Item {
    id: lobby

    property alias controller: controller

    function noteOf(machine) {
        switch (machine.status) {
        case "locked":
            return machine.level > 0 ? Texts.get("SLOTS_OPENS_ON", machine.level) : "";
        case "soon":
            return Texts.get("SLOTS_SOON");
        case "remote":
            return machine.size > 0 ? Texts.get("SLOTS_SIZE", machine.size) : Texts.get("SLOTS_GET");
        }
        return machine.isFeatured && machine.secondsLeft > 0 ? TimeLeft.of(Math.floor(machine.secondsLeft / 60)) : "";
    }

    anchors.fill: parent
    visible: opacity > 0
    opacity: controller.isShown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: 300 } }

    SlotsLobbyController { id: controller }

    Backdrop { calm: 0.45 }
    Lights { y: 126 }  // below the top bar
    MouseArea { anchors.fill: parent }
    Item {
        width: 1920
        height: 1080
        anchors.centerIn: parent

        Item {
            y: 180
            width: parent.width
            height: 640
            clip: controller.pages > 1
            Row {
                x: 60 - controller.page * 1824
                spacing: 24
                Behavior on x { NumberAnimation { duration: 500; easing.type: Easing.InOutQuad } }
                Repeater {
                    model: controller.tiles.length
                    MachineTile {
                        required property int index
                        machine: controller.tiles[index]
                        note: lobby.noteOf(machine)
                        logo: machine.logo
                        scale: 0.97
                    }
                }
            }
        }
        Repeater {
            model: 2
            IconButton {
                required property int index
                objectName: index ? "BTN_NextMachines" : "BTN_PreviousMachines"
                icon: index ? "caret-right" : "caret-left"
                lineIcon: true
                visible: index ? controller.page < controller.pages - 1 : controller.page > 0
                x: index ? 1816 : 8
                y: 444
            }
        }
        Row {
            visible: controller.pages > 1
            y: 806
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 16
            Repeater {
                model: controller.pages
                Flat {
                    required property int index
                    width: index === controller.page ? 52 : 20
                    height: 20
                    radius: 10
                    line: 0
                    color: index === controller.page ? Theme.gold : Theme.line
                }
            }
        }
        Loader {
            id: strip
            y: 858
            active: controller.isShown
            visible: controller.giftSpins === 0
            sourceComponent: LobbyStrip {}
        }
        Item {
            visible: controller.giftSpins > 0
            width: 1360
            height: 168
            x: (parent.width - width) / 2
            y: 872
            Plate {
                anchors.fill: parent
                radius: 40
                lip: 10
                line: 5
                surface: Surface {
                    light: "#7A4AE0"
                    dark: "#42208E"
                    rim: Theme.gold
                    edge: "#200A52"
                }
            }
            Picture {
                name: "gift"
                size: 150
                x: 28
                y: 2
            }
            Column {
                x: 206
                width: 790
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -5
                Label {
                    text: Texts.get("SLOTS_GIFT_SPINS", controller.giftSpins)
                    size: 48
                    color: Theme.chips
                    raised: true
                    width: parent.width
                    fontSizeMode: Text.HorizontalFit
                }
                Label {
                    text: controller.giftFrom ? Texts.get("SLOTS_GIFT_FROM", controller.giftFrom) : Texts.get("SLOTS_GIFT_CHOOSE")
                    size: 34
                    color: Theme.cream
                    width: parent.width
                    fontSizeMode: Text.HorizontalFit
                }
            }
            SecondaryButton {
                objectName: "BTN_Later"
                text: Texts.get("SLOTS_GIFT_LATER")
                width: 300
                x: parent.width - width - 34
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -5
            }
        }
    }
    FlyingChips {
        flying: strip.item?.isPouring ?? false
        from: Qt.point(lobby.width / 2 - 800, lobby.height / 2 + 410)
        duration: 2000
    }
}
