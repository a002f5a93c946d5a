import QtQuick
import shell
import bingo

// A star or a gem on its way from a card to its counter: it jumps aside, then flies, and glows where it arrives. A touch
// hurries it.
Item {
    id: token

    property string name
    property point from
    property point to
    property int wait: 0  // for those that set out before it
    signal arrived

    function leave() {
        way.start();
    }

    width: 60
    height: 60
    x: from.x - 30
    y: from.y - 30

    Picture {
        id: glow
        name: "glow"
        size: 180
        opacity: 0
        anchors.centerIn: parent
    }
    Picture {
        id: face
        name: token.name
        size: 60
    }
    MouseArea {
        anchors.fill: parent
        anchors.margins: -20
        hoverEnabled: true
        onEntered: if (aside.running || rest.running) {
            way.stop();
            flight.start();
        }
    }
    SequentialAnimation {
        id: way
        ParallelAnimation {
            id: aside
            NumberAnimation { target: token; property: "y"; to: token.from.y - 70; duration: 200; easing.type: Easing.OutQuad }
            NumberAnimation { target: token; property: "x"; to: token.from.x - 30 + (token.wait % 3 - 1) * 20; duration: 200 }
        }
        PauseAnimation { id: rest; duration: 250 + token.wait }
        ScriptAction { script: flight.start() }
    }
    SequentialAnimation {
        id: flight
        ParallelAnimation {
            NumberAnimation { target: token; property: "x"; to: token.to.x - 30; duration: 500; easing.type: Easing.InCubic }
            NumberAnimation { target: token; property: "y"; to: token.to.y - 30; duration: 500; easing.type: Easing.InCubic }
        }
        ScriptAction { script: token.arrived() }
        ParallelAnimation {
            NumberAnimation { target: face; property: "opacity"; to: 0; duration: 250 }
            SequentialAnimation {
                NumberAnimation { target: glow; property: "opacity"; to: 0.9; duration: 150 }
                NumberAnimation { target: glow; property: "opacity"; to: 0; duration: 350 }
            }
        }
        ScriptAction { script: token.destroy() }
    }
}
