import QtQuick
import engine
import shell

// Darkens the screen below a popup and keeps touches and keys from it. What is put into it comes in when it
// opens and goes out when `open` turns false; then it says `closed`.
KeyFence {
    id: curtain

    property bool open: true
    property real darkness: Theme.popupShade
    default property alias content: stage.data
    signal closed

    // For content that has changed while it was there.
    function comeAgain() {
        if (open)
            again.restart();
    }

    anchors.fill: parent
    isSheet: true
    closed: open
    visible: shade.opacity > 0
    states: State {
        name: "open"
        when: curtain.open
        PropertyChanges {
            shade.opacity: curtain.darkness
            stage.opacity: 1
            stage.scale: 1
        }
    }
    transitions: [
        Transition {
            to: "open"
            NumberAnimation {
                properties: "opacity"
                duration: Theme.panelOut
            }
            NumberAnimation {
                property: "scale"
                duration: Theme.panelIn
                easing.type: Easing.OutBack
            }
        },
        Transition {
            to: ""
            SequentialAnimation {
                NumberAnimation {
                    properties: "opacity,scale"
                    duration: Theme.panelOut
                    easing.type: Easing.InCubic
                }
                ScriptAction { script: curtain.closed() }
            }
        }
    ]

    Rectangle {
        id: shade
        anchors.fill: parent
        color: Theme.dark
        opacity: 0
        MouseArea {
            anchors.fill: parent
            hoverEnabled: true
            onWheel: wheel => wheel.accepted = true
        }
    }
    NumberAnimation {
        id: again
        target: stage
        property: "scale"
        from: 0.85
        to: 1
        duration: Theme.panelIn
        easing.type: Easing.OutBack
    }
    Item {
        id: stage
        anchors.fill: parent
        opacity: 0
        scale: 0.85
    }
}
