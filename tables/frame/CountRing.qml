import QtQuick
import shell

// Seconds that run out, as a ring around their number.
Ring {
    id: ring

    property real seconds: 0
    property bool running: false
    property real rest: 1  // of them

    function start() {
        counting.stop();
        rest = 1;
        if (running && seconds > 0)
            counting.start();
    }

    height: width
    thickness: width / 9
    value: rest
    color: Theme.timeLeft(rest)
    track: Theme.track
    visible: seconds > 0
    opacity: rest > 0 ? 1 : 0  // it keeps its place
    onRunningChanged: start()
    onSecondsChanged: start()
    NumberAnimation {
        id: counting
        target: ring
        property: "rest"
        to: 0
        duration: ring.seconds * 1000
    }
    Label {
        text: Math.ceil(ring.rest * ring.seconds)
        size: ring.width * 0.43
        color: Theme.cream
        anchors.centerIn: parent
    }
}
