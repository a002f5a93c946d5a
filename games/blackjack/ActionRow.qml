import QtQuick
import engine
import shell

// What I can do now: it grows in from the right. Gold deals, takes a card while none can do harm, and then stands.
Row {
    id: row

    property var actions: []
    property string advice          // the gold one in a hand
    property real more              // what it costs to double or split
    property bool isTooDear: false  // dealing leads to the shop

    layoutDirection: Qt.RightToLeft
    spacing: 18

    Repeater {
        model: ["START", "HIT", "STAND", "DOUBLE", "SPLIT", "SURRENDER"]
        GameButton {
            id: button
            required property string modelData
            objectName: "BTN_" + modelData
            visible: row.actions.includes(modelData)
            text: Texts.get("BLACKJACK_" + modelData) + (["DOUBLE", "SPLIT"].includes(modelData) ? "\n" + Texts.amount(row.more) : "")
            rank: modelData === row.advice || modelData === "START" && !row.isTooDear ? "primary" : ["START", "HIT", "STAND"].includes(modelData) ? "secondary" : "quiet"
            width: modelData === "START" || modelData === "HIT" ? 300 : 236
            onVisibleChanged: {
                if (!visible)
                    return;
                scale = 0;
                turn.duration = 80 * row.actions.indexOf(modelData);
                grows.restart();
            }
            SequentialAnimation {
                id: grows
                PauseAnimation { id: turn }
                NumberAnimation {
                    target: button
                    property: "scale"
                    to: 1
                    duration: 200
                    easing.type: Easing.OutBack
                }
            }
            Loader {  // a light that passes over "Deal" while it waits
                active: button.modelData === "START" && button.visible && !row.isTooDear
                x: 8
                y: 8
                width: button.width - 2 * x
                height: button.height - 2 * y - Theme.buttonLip
                sourceComponent: Item {
                    clip: true
                    Picture {
                        name: "beam"
                        width: 70
                        height: 300
                        fillMode: Image.Stretch
                        visible: shine.phase < 0.25
                        opacity: 0.4
                        rotation: 20
                        x: -100 + 480 * shine.phase / 0.25
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Sway {
                        id: shine
                        duration: 3000
                    }
                }
            }
        }
    }
}
