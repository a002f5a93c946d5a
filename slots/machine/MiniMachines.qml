import QtQuick
import engine
import shell
import slots

// Slides in from the right with up to two small machines; the large one makes room as `part` grows.
KeyFence {
    id: panel

    property bool isLocked: false  // a newcomer's first spins are no chips yet
    readonly property bool isOpen: minis.isOpen && !isLocked
    property alias large: minis.large  // the machine that plays already
    property real part: isOpen ? 1 : 0
    property real side: 0   // how far the window reaches beyond the machine's area
    property real above: 0

    readonly property int radius: 36

    closed: isOpen
    takesBackAlone: true
    onBack: close.press()
    width: 442
    height: 12 + 338 * Math.max(1, minis.places.length)  // above the spin button
    x: 1920 + side - width * part
    y: 124
    Behavior on part {
        NumberAnimation {
            duration: 600
            easing.type: Easing.OutQuad
        }
    }

    MiniMachinesController { id: minis }

    IconButton {
        objectName: "BTN_MiniOpen"
        picture: "slots"
        badge: "+" + minis.places.length
        visible: minis.places.length > 0 && !panel.isOpen && !panel.isLocked
        x: 1920 + panel.side - panel.x - width - 28  // below the portal's buttons
        y: 262 - panel.above - panel.y
    }
    Plate {
        visible: panel.part > 0
        anchors.fill: parent
        anchors.rightMargin: -panel.radius
        radius: panel.radius
        line: 4
        surface: Surfaces.night
    }
    Row {
        visible: panel.part > 0
        x: 12
        y: -84
        spacing: 12
        IconButton {
            id: close
            objectName: "BTN_MiniClose"
            icon: "x"
            lineIcon: true
            width: 80
            height: 80
        }
        IconButton {
            objectName: "BTN_MiniSound"
            icon: minis.hasSound ? "speaker-high" : "speaker-slash"
            width: 80
            height: 80
        }
    }
    Repeater {
        model: 2
        Item {
            id: place
            required property int index
            readonly property var choice: minis.places[index] ?? {"Chosen": -1, "Listed": []}
            readonly property int chosen: choice.Chosen
            x: 12
            y: 10 + 338 * index
            width: 418
            height: 328
            visible: panel.part > 0 && index < minis.places.length

            function open() {  // each time a new machine
                loader.active = false;
                loader.active = Qt.binding(() => place.chosen >= 0);
            }
            onChosenChanged: open()

            Loader {
                id: loader
                active: place.chosen >= 0
                sourceComponent: MiniMachine {
                    tag: "Mini" + place.index
                    opens: place.chosen
                    isHidden: !panel.isOpen
                    isSilent: !minis.hasSound
                    onAskedAgain: Qt.callLater(place.open)
                }
            }
            MiniChoice {
                place: place.index
                count: place.choice.Listed.length
                current: place.choice.Listed.findIndex(machine => machine.GameId === place.chosen)
                anchors.right: parent.right
            }
        }
    }
}
