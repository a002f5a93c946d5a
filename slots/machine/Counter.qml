import QtQuick

// A number that counts to its new value, quickly at first; to nothing it goes at once. It changes twenty times a second:
// large letters cost time.
QtObject {
    id: counter

    property real value: 0
    property real seconds: 0.5

    property real from: 0
    property real to: 0
    property real part: 1
    readonly property int steps: Math.max(1, Math.round(20 * seconds))
    readonly property real shown: part >= 1 ? to : Math.round(from + (to - from) * Math.floor(part * steps) / steps)
    property NumberAnimation motion: NumberAnimation {
        target: counter
        property: "part"
        from: 0
        to: 1
        duration: 1000 * counter.seconds
        easing.type: Easing.BezierSpline
        easing.bezierCurve: [0.2, 0.84, 0.61, 1, 1, 1]
    }
    onValueChanged: {
        from = value ? shown : 0;
        to = value;
        if (value)
            motion.restart();
    }
}
