import QtQuick
import shell

// The missions of the machine that is being played, beside it: each gem fills as the goal comes nearer. A touch folds it.
Item {
    id: strip

    property var missions: []   // text, value from 0 to 1
    property bool atRight: false
    property bool isFolded: false

    width: 250
    height: 70 + 126 * missions.length
    visible: missions.length > 0

    Item {
        width: parent.width
        height: parent.height
        x: strip.isFolded ? (strip.atRight ? 158 : -158) : 0
        Behavior on x { NumberAnimation { duration: 300 } }

        Plate {
            x: strip.atRight ? 4 : -40
            width: parent.width + 36
            height: parent.height
            radius: 36
            lip: 8
            line: 4
            surface: Surfaces.night
        }
        Label {
            text: Texts.get("SLOTS_MISSIONS")
            size: 30
            color: Theme.chips
            x: 30
            y: 12
            width: 190
            horizontalAlignment: Text.AlignHCenter
        }
        Repeater {
            model: strip.missions
            Item {
                id: mission
                required property var modelData
                required property int index
                x: strip.atRight ? 20 : 10
                y: 54 + index * 126
                width: 220
                height: 118
                Flat {
                    anchors.fill: parent
                    radius: 24
                    line: 0
                    color: Qt.alpha(Theme.dark, 0.42)
                }
                PaintedPicture {
                    name: "gem"
                    width: 62
                    height: 62
                    x: 8
                    y: 8
                    tint: "#44557E"
                }
                Item {  // fills from below
                    property real part: mission.modelData.value
                    x: 8
                    y: 8 + 62 * (1 - part)
                    width: 62
                    height: 62 * part
                    clip: true
                    Behavior on part { NumberAnimation { duration: 400 } }
                    Picture {
                        name: "gem"
                        size: 62
                        y: parent.height - 62
                    }
                }
                Label {
                    text: mission.modelData.value < 1 ? Math.floor(100 * mission.modelData.value + 1e-6) + "%" : ""
                    size: 36
                    color: Theme.cream
                    x: 82
                    y: 16
                    width: 130
                }
                Icon {
                    visible: mission.modelData.value >= 1
                    name: "check-circle"
                    size: 50
                    color: Theme.turn
                    x: 84
                    y: 10
                }
                Label {
                    text: mission.modelData.text
                    size: 28
                    color: Theme.mist
                    x: 12
                    y: 78
                    width: 198
                }
            }
        }
    }
    Pressable {
        objectName: "BTN_FoldMissions"
        width: 92
        height: 70
        x: strip.atRight ? 158 : 0
        onClicked: strip.isFolded = !strip.isFolded
        Icon {
            name: strip.isFolded !== strip.atRight ? "caret-right" : "caret-left"
            line: true
            size: 34
            color: Theme.mist
            x: strip.atRight ? 50 : 8
            y: 14
        }
    }
}
