import QtQuick
import shell

// The wheel: its numbers turn one way, the ball runs the other way round the rim and falls into the number's pocket,
// where it rides along.
Item {
    id: wheel

    readonly property var order: [0, 32, 15, 19, 4, 21, 2, 25, 17, 34, 6, 27, 13, 36, 11, 30, 8, 23, 10, 5, 24, 16, 33, 1, 20, 14, 31, 9, 22, 18, 29, 7, 28, 12, 35, 3, 26]
    readonly property real unit: width / 512
    readonly property real rim: 204
    readonly property real pocket: 134
    property real turn: 24
    property real ball: turn + 8 * 360 / 37  // degrees from above
    property real ballAt: pocket // from the middle

    function spin(number, seconds) {
        running.stop();
        ball = ball;  // it lies in no pocket any more
        const turnTo = turn + 540 + 540 * Math.random();
        const lies = turnTo + order.indexOf(number) * 360 / 37;
        if (seconds <= 0) {
            turn = turnTo % 360;
            ball = lies % 360;
            ballAt = pocket;
            return;
        }
        turning.to = turnTo;
        rolling.to = lies - 360 * (Math.ceil((lies - ball) / 360) + Math.ceil(seconds / 2));
        ballAt = rim;
        running.seconds = seconds;
        running.start();
    }

    height: width

    ParallelAnimation {
        id: running
        property real seconds: 8
        onFinished: wheel.turn %= 360
        NumberAnimation {
            id: turning
            target: wheel
            property: "turn"
            duration: running.seconds * 1000
            easing.type: Easing.OutQuad
        }
        NumberAnimation {
            id: rolling
            target: wheel
            property: "ball"
            duration: running.seconds * 1000
            easing.type: Easing.OutQuad
        }
        SequentialAnimation {
            PauseAnimation { duration: running.seconds * 667 }
            NumberAnimation {
                target: wheel
                property: "ballAt"
                to: wheel.pocket
                duration: running.seconds * 250
                easing.type: Easing.OutBounce
            }
        }
    }
    Picture {
        name: "wheel-bowl"
        size: wheel.width
    }
    Picture {
        name: "wheel-numbers"
        size: wheel.width
        rotation: wheel.turn
        antialiasing: true
    }
    Picture {
        name: "wheel-hub"
        size: wheel.width
    }
    Item {
        anchors.centerIn: parent
        rotation: wheel.ball
        Picture {
            name: "wheel-ball"
            size: 44 * wheel.unit
            x: -width / 2
            y: -wheel.ballAt * wheel.unit - height / 2
        }
    }
}
