import QtQuick
import shell

// Seconds that run out, as a ring around their number.
Ring {
    id: ring

    property real seconds: 0
    property bool running: false

    function start() {
        counting.stop();
        value = 1;
        if (running && seconds > 0)
            counting.start();
    }

    height: width
    thickness: width / 9
    value: 1
    color: value > 0.3 ? Theme.turn : Theme.danger
    track: Theme.track
    visible: seconds > 0
    onRunningChanged: start()
    onSecondsChanged: start()
    NumberAnimation {
        id: counting
        target: ring
        property: "value"
        to: 0
        duration: ring.seconds * 1000
    }
    Label {
        text: Math.ceil(ring.value * ring.seconds)
        size: ring.width * 0.43
        color: Theme.cream
        anchors.centerIn: parent
    }
}
