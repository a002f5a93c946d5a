import QtQuick
import shell

// Seconds that run out, as a ring around their number.
Ring {
    id: ring

    property real seconds: 0
    property bool running: false
    readonly property real rest: seconds > 0 ? countdown.rest / seconds : 0  // of them

    function start() {
        if (running)
            countdown.begin(seconds);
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
    Countdown { id: countdown }
    Label {
        text: Math.ceil(countdown.rest)
        size: ring.width * 0.43
        color: Theme.cream
        anchors.centerIn: parent
    }
}
