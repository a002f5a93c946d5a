import QtQuick
import shell

// Moves the item that it lies in to a place and back. The item must not be held by anchors. Times are in milliseconds.
Item {
    id: mover

    property Item target: parent
    property point moveFinalPos
    property bool reversePlay: false    // it starts there, and moves to where it was put
    property bool playOnAwake: false
    property bool reverseOnEnd: false   // back at once
    property bool hideOnEnd: false
    property bool resetPosOnEnd: false
    property bool startHidden: false    // until it moves
    property int index: 0               // among its neighbours
    property int baseDelay: 0
    property int delayFactor: 0         // for each neighbour before it
    property int duration: Theme.panelIn
    property int ease: Easing.OutCubic
    signal animationEnded
    signal animationReverseEnded

    function animate() {
        takePositions();
        target.opacity = 1;
        move(endPos, false);
    }
    function reverseAnimate() {
        takePositions();
        move(startPos, true);
    }
    function resetElement() {
        motion.stop();
        target.opacity = 0;
        if (knowsWay)
            put(startPos);
        knowsWay = false;
    }

    // The way is taken once, until an animation has ended.
    property point startPos
    property point endPos
    property bool knowsWay: false
    function takePositions() {
        if (knowsWay)
            return;
        endPos = reversePlay ? Qt.point(target.x, target.y) : moveFinalPos;
        if (reversePlay)
            put(moveFinalPos);
        startPos = Qt.point(target.x, target.y);
        knowsWay = true;
    }
    function put(place: point) {
        target.x = place.x;
        target.y = place.y;
    }
    function move(to: point, isReturning: bool) {
        motion.stop();
        motion.to = to;
        motion.isReturning = isReturning;
        motion.start();
    }
    function arrive() {
        if (motion.isReturning)
            animationReverseEnded();
        else
            animationEnded();
        if (reverseOnEnd && !motion.isReturning)
            return reverseAnimate();
        if (hideOnEnd)
            target.opacity = 0;
        if (resetPosOnEnd)
            put(startPos);
        knowsWay = false;
    }

    Component.onCompleted: {
        if (startHidden)
            target.opacity = 0;
        if (playOnAwake)
            animate();
    }

    SequentialAnimation {
        id: motion
        property point to
        property bool isReturning: false
        PauseAnimation { duration: mover.baseDelay + mover.index * mover.delayFactor }
        ParallelAnimation {
            NumberAnimation {
                target: mover.target
                property: "x"
                to: motion.to.x
                duration: mover.duration
                easing.type: mover.ease
            }
            NumberAnimation {
                target: mover.target
                property: "y"
                to: motion.to.y
                duration: mover.duration
                easing.type: mover.ease
            }
        }
        onFinished: mover.arrive()
    }
}
