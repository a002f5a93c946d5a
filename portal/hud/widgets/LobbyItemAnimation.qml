import QtQuick
import shell

// Brings the item that it lies in into the lobby and takes it out again: it grows and fades, a little later than the
// neighbour before it. Times are in milliseconds.
Item {
    id: entry

    property Item target: parent
    property bool playOnAwake: false
    property bool fadeOut: false      // right after it has come in
    property int index: 0             // among its neighbours
    property int baseDelay: 0
    property int delayFactor: 0       // for each neighbour before it
    property int duration: Theme.panelIn
    property int ease: Easing.OutBack
    property bool fades: true
    property bool grows: true
    signal fadeInStarted
    signal fadeInEnded
    signal fadeOutEnded

    property real finalScale: 1

    function fadeInAnimation() {
        leaving.stop();
        coming.begin();
        fadeInStarted();
    }
    function fadeOutAnimation() {
        coming.stop();
        leaving.begin();
    }

    Component.onCompleted: {
        finalScale = target.scale;
        if (playOnAwake)
            fadeInAnimation();
    }

    component Motion: SequentialAnimation {
        id: motion
        required property real to
        function begin() {
            if (entry.grows)
                entry.target.scale = (1 - to) * entry.finalScale;
            if (entry.fades)
                entry.target.opacity = 1 - to;
            restart();
        }
        PauseAnimation { duration: entry.baseDelay + entry.index * entry.delayFactor }
        ParallelAnimation {
            NumberAnimation {
                target: entry.grows ? entry.target : null
                property: "scale"
                to: motion.to * entry.finalScale
                duration: entry.duration
                easing.type: entry.ease
            }
            NumberAnimation {
                target: entry.fades ? entry.target : null
                property: "opacity"
                to: motion.to
                duration: 0.9 * entry.duration
                easing.type: entry.ease
            }
        }
    }
    Motion {
        id: coming
        to: 1
        onFinished: {
            entry.fadeInEnded();
            if (entry.fadeOut)
                entry.fadeOutAnimation();
        }
    }
    Motion {
        id: leaving
        to: 0
        onFinished: entry.fadeOutEnded()
    }
}
