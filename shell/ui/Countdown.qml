import QtQuick

// Seconds that run out. A handler says how many as they begin: bound ones may still be those of the last time.
NumberAnimation {
    id: countdown

    property real rest: 0

    function begin(seconds: real) {
        stop();
        rest = seconds;
        duration = 1000 * seconds;
        start();
    }

    target: countdown
    property: "rest"
    to: 0
}
