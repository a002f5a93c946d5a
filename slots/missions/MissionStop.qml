import QtQuick
import engine
import shell
import slots

// A step of the missions: a machine, a wheel or the chest, in a ring of lamps. Those of the open one run.
Pressable {
    id: stop

    required property var step  // as SlotsMissionsController tells it

    readonly property bool isDone: step.status === 3
    readonly property bool isOpen: step.status === 1
    readonly property bool isLocked: !isDone && !isOpen
    readonly property color hue: ["#7A4AE0", "#E8324E", "#7A4AE0", "#1E74C8"][step.kind] ?? "#7A4AE0"
    readonly property int lamps: 14

    width: 230
    height: 230
    enabled: isOpen

    Picture {
        visible: stop.isOpen
        name: "glow"
        size: 470
        anchors.centerIn: parent
    }
    Plate {
        anchors.fill: parent
        radius: width / 2
        lip: 14
        surface: Surface {
            light: stop.isLocked ? "#8E9CC0" : "#FFEBA8"
            dark: stop.isLocked ? "#55648E" : "#E8880C"
            edge: stop.isLocked ? "#28345A" : "#8A4206"
        }
    }
    Plate {
        x: 27
        y: 24
        width: parent.width - 54
        height: width
        radius: width / 2
        line: 4
        surface: Surface {
            light: stop.isLocked ? "#5A6890" : Qt.lighter(stop.hue, 1.3)
            dark: stop.isLocked ? "#38456C" : Qt.darker(stop.hue, 1.35)
            rim: stop.isLocked ? "#28345A" : "#8A4206"
        }
    }
    Sway {
        id: lights
        readonly property int side: phase < 0.5 ? 0 : 1
        duration: 1000
        running: stop.isOpen
    }
    Repeater {
        model: stop.lamps
        PaintedPicture {
            required property int index
            readonly property real angle: 2 * Math.PI * (index + 0.5) / stop.lamps
            name: stop.isDone || stop.isOpen && index % 2 === lights.side ? "lamp-on" : "lamp-off"
            width: 42
            height: 42
            tint: stop.isLocked ? "#7C86A8" : "white"
            x: stop.width / 2 + Math.sin(angle) * 101 - width / 2
            y: stop.height / 2 - 5 - Math.cos(angle) * 101 - height / 2
        }
    }
    RemotePicture {
        id: remote
        address: stop.step.picture
        shownSize: 176
        retries: 2
    }
    PaintedPicture {
        name: stop.step.kind === 2 ? "prizewheel" : stop.step.kind === 3 ? "pack-5" : ""
        image: remote.image
        width: stop.step.kind === 1 ? 132 : 160
        height: stop.step.kind === 1 ? 168 : 132
        tint: stop.isLocked ? "#8A94B8" : "white"
        x: (parent.width - width) / 2
        y: 110 - height / 2
    }
    Flat {
        visible: !stop.isOpen
        width: 74
        height: 74
        color: stop.isDone ? Theme.success : Theme.deep
        line: 5
        borderColor: Theme.cream
        x: 164
        y: -6
        Icon {
            name: stop.isDone ? "check" : "lock-simple"
            line: stop.isDone
            size: 42
            anchors.centerIn: parent
        }
    }
    Flat {
        width: Math.max(260, words.width + 56)
        height: 92
        radius: 30
        color: Qt.alpha(Theme.night, 0.92)
        line: 4
        borderColor: stop.isOpen ? Theme.gold : Theme.line
        anchors.horizontalCenter: parent.horizontalCenter
        y: 216
        Column {
            id: words
            anchors.centerIn: parent
            Label {
                text: stop.step.title || Texts.get(stop.step.kind === 2 ? "SLOTS_PRIZE_WHEEL" : "SLOTS_CHEST")
                size: 34
                color: Theme.cream
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: {
                    if (stop.isDone)
                        return Texts.get("SLOTS_STEP_DONE");
                    if (stop.step.kind === 1)
                        return Texts.get("SLOTS_STEP_GOALS");
                    return stop.step.chips ? Texts.get(stop.step.kind === 2 ? "SLOTS_UP_TO" : "SLOTS_CHIPS", Texts.amount(stop.step.chips)) : "";
                }
                visible: text
                size: 28
                color: stop.isOpen ? Theme.chips : Theme.mist
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
}
