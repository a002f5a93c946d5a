import QtQuick
import engine
import shell
import bingo

// How many: drawn along the rail, or by one with minus and plus. Its code hears each number by the slider's name.
Control {
    id: slider

    property int count: 1
    property int most: 24
    property int shown: count
    property color color: Theme.gold

    readonly property real share: most > 1 ? (shown - 1) / (most - 1) : 0

    function choose(number: int) {
        const chosen = Math.max(1, Math.min(most, number));
        if (chosen === shown)
            return;
        shown = chosen;
        select(chosen);
    }

    width: 900
    height: 130
    onCountChanged: shown = count

    IconButton {
        icon: "minus"
        lineIcon: true
        enabled: slider.shown > 1
        y: 10
        onClicked: slider.choose(slider.shown - 1)
    }
    IconButton {
        icon: "plus"
        lineIcon: true
        enabled: slider.shown < slider.most
        x: parent.width - width
        y: 10
        onClicked: slider.choose(slider.shown + 1)
    }
    Flat {
        id: rail
        x: 132
        y: 38
        width: parent.width - 264
        height: 40
        color: Theme.hollow
        line: Theme.rim
        Flat {
            x: 7
            y: 7
            width: knob.x + 40
            height: 26
            color: slider.color
            line: 0
        }
        Picture {
            id: knob
            name: "blank-red"
            size: 116
            x: slider.share * (rail.width - 80) - 18
            y: -38
            Label {
                text: slider.shown
                size: 44
                raised: true
                color: Theme.cream
                anchors.centerIn: parent
            }
        }
    }
    MouseArea {
        anchors.fill: rail
        anchors.margins: -30
        enabled: slider.most > 1
        preventStealing: true
        cursorShape: Qt.PointingHandCursor
        function follow(x) {
            slider.choose(1 + Math.round((x - 30 - 40) / (rail.width - 80) * (slider.most - 1)));
        }
        onPressed: mouse => follow(mouse.x)
        onPositionChanged: mouse => follow(mouse.x)
    }
    Label {
        visible: slider.share > 0.12  // or the handle lies on it
        text: "1"
        size: 28
        x: rail.x + 8
        y: 90
    }
    Label {
        visible: slider.share < 0.88
        text: slider.most
        size: 28
        x: rail.x + rail.width - width - 8
        y: 90
    }
}
