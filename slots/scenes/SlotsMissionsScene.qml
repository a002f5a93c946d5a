import QtQuick
import engine
import shell
import portal
import slots

// The missions: a path through the land, its steps, and what all of it brings.
Scene {
    SlotsMissionsController { id: missions }
    WideFrame {
        controller: missions
        title: missions.title
        panelWidth: 1800
        panelHeight: 984
        besideName: "BTN_Close"

        RemotePicture {
            id: land
            address: missions.land
            shownSize: 1800
            retries: 3
        }
        Rectangle {
            x: 10
            width: parent.width - 20
            height: 724
            color: "#1D4E63"
        }
        PaintedPicture {
            image: land.image
            crop: true
            x: 10
            width: parent.width - 20
            height: 724
            opacity: empty ? 0 : 1
            Behavior on opacity { NumberAnimation { duration: 300 } }
        }
        Repeater {
            model: missions.steps.length
            MissionStop {
                required property int index
                readonly property int count: missions.steps.length
                readonly property point place: [Qt.point(250, 450), Qt.point(650, 300), Qt.point(1040, 490), Qt.point(1450, 290)][index] ?? Qt.point(0, 0)
                objectName: "BTN_Step"
                step: missions.steps[index]
                x: (count <= 4 ? place.x * 1.035 : 130 + 1560 * (index + 0.5) / count) - 100
                y: (count <= 4 ? place.y : 380 + 90 * (index % 2 ? -1 : 1)) - 150
                scale: count <= 4 ? 1 : Math.min(1, 5 / count)
                onClicked: select(index)
            }
        }
        Rectangle {
            x: 4
            y: 724
            width: parent.width - 8
            height: 4
            color: Theme.line
        }
        RemotePicture {
            id: logo
            address: missions.logo
            shownSize: 148
            retries: 3
        }
        PaintedPicture {
            image: logo.image
            width: 148
            height: 148
            x: 44
            y: 698
        }
        Label {
            visible: missions.prize > 0
            text: Texts.get("SLOTS_CHEST_HOLDS")
            size: 32
            color: Theme.mist
            x: 216
            y: 744
            width: 460
        }
        Row {
            visible: missions.prize > 0
            x: 214
            y: 782
            spacing: 12
            Picture {
                name: "chip-gold"
                size: 56
            }
            Label {
                text: Texts.amount(missions.prize)
                size: 50
                color: Theme.chips
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Pill {
            icon: "clock"
            text: TimeLeft.of(missions.minutesLeft)
            x: 900 - width / 2
            y: 754
        }
        PrimaryButton {
            id: play
            objectName: "BTN_Play"
            text: Texts.get(["CONTINUE", "SLOTS_PLAY", "SLOTS_TURN_WHEEL", "SLOTS_OPEN_CHEST"][missions.open] ?? "CONTINUE")
            visible: missions.open > 0
            busy: missions.isBusy
            enabled: !missions.isBusy
            size: 44
            width: 480
            height: 104
            x: 1274
            y: 738
        }
    }
}
