import QtQuick
import engine
import shell

// A die: it tumbles when it is rolled, and comes to rest on its value. A used one is dark and crossed.
Control {
    id: die

    property int value: 1
    property bool used: false
    property bool canPress: false
    property int rolls: 0       // another number: it is rolled
    property bool later: false  // the second of two tumbles another way, and a little longer

    property int face: value
    readonly property bool isRolling: tumbling.running

    function tumble() {
        if (visible)
            tumbling.restart();
    }

    width: 96
    height: width
    onRollsChanged: tumble()
    onValueChanged: {
        if (!isRolling)
            face = value;
    }

    Flat {
        visible: die.canPress && !die.used
        anchors.fill: parent
        anchors.margins: -7
        radius: die.width * 0.28
        color: Theme.gold
        line: 0
    }
    Picture {
        id: cube
        name: "die-" + Math.max(1, Math.min(6, die.face))
        width: parent.width
        height: parent.height
        antialiasing: true
        tint: die.used && !die.isRolling ? "#7C86A8" : "white"
    }
    Icon {
        visible: die.used && !die.isRolling
        name: "x"
        line: true
        size: parent.width * 0.8
        color: Theme.danger
        anchors.centerIn: parent
    }
    MouseArea {
        anchors.fill: parent
        anchors.margins: -10
        enabled: die.canPress && !die.used
        cursorShape: Qt.PointingHandCursor
        onClicked: die.press()
    }

    ParallelAnimation {
        id: tumbling
        onFinished: die.face = die.value
        SequentialAnimation {  // thrown, and two bounces
            NumberAnimation { target: cube; property: "y"; from: 30; to: -78; duration: die.later ? 300 : 250; easing.type: Easing.OutQuad }
            NumberAnimation { target: cube; property: "y"; to: 0; duration: 230; easing.type: Easing.InQuad }
            NumberAnimation { target: cube; property: "y"; to: -26; duration: 130; easing.type: Easing.OutQuad }
            NumberAnimation { target: cube; property: "y"; to: 0; duration: 130; easing.type: Easing.InQuad }
            NumberAnimation { target: cube; property: "y"; to: -7; duration: 70; easing.type: Easing.OutQuad }
            NumberAnimation { target: cube; property: "y"; to: 0; duration: 70; easing.type: Easing.InQuad }
        }
        NumberAnimation {
            target: cube
            property: "x"
            from: die.later ? 60 : -60
            to: 0
            duration: 860
            easing.type: Easing.OutCubic
        }
        NumberAnimation {
            target: cube
            property: "rotation"
            from: die.later ? -540 : 360
            to: 0
            duration: die.later ? 930 : 860
            easing.type: Easing.OutCubic
        }
        SequentialAnimation {
            loops: 9
            ScriptAction { script: die.face = (die.face + (die.later ? 1 : 4)) % 6 + 1 }
            PauseAnimation { duration: 80 }
        }
    }
}
