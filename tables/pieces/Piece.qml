import QtQuick
import engine
import shell

// One piece of a PieceLayer, without a look of its own: it goes where its controller says, and can be touched and
// dragged. What is let go where nothing comes of it flies home.
Control {
    id: piece

    required property int index
    required property string picture
    required property real placeX
    required property real placeY
    required property real cardWidth
    required property real angle
    required property int level
    required property bool isLit
    required property bool isDimmed
    required property bool canTouch
    required property bool isGone
    required property string ribbon
    required property int duration
    required property int delay

    property real shape: 1.42  // the height for a width of 1
    property int easing: Easing.InOutQuad
    property bool faceUp: picture
    property string shown      // its face, also while it is being turned down
    property real carriedAngle: 0
    property real grown: 1     // from its lower edge; `scale` is the piece's own, for its way
    property real lifts: 0     // by how much of its height it rises under a finger, which sees so what it holds

    readonly property Item cloth: parent
    readonly property int carriedAs: cloth.carried.indexOf(index)
    readonly property bool isCarried: carriedAs >= 0
    readonly property bool isMoving: goX.running || goY.running || home.running
    property bool isFar: false  // on its way, it lies over all others; one that only makes room or rises doesn't
    readonly property bool isStill: cloth.pieces.isStill
    property real middleX: placeX
    property real middleY: placeY
    property real widthBefore: 0
    property real pullX: 0  // how far the finger has taken it from its place
    property real pullY: 0
    property real wasX: 0  // its place until now
    property real wasY: 0
    readonly property bool isPulled: isCarried || home.running

    onPictureChanged: {
        if (picture)
            shown = picture;
    }
    Component.onCompleted: {
        shown = picture;
        wasX = placeX;
        wasY = placeY;
        widthBefore = cardWidth;
    }
    // On its way it is stretched: another width would have its picture drawn anew in each frame.
    onCardWidthChanged: {
        scale = isStill || !widthBefore ? 1 : scale * widthBefore / cardWidth;
        widthBefore = cardWidth;
        grows.restart();
    }
    SequentialAnimation {
        id: grows
        PauseAnimation { duration: piece.delay }
        NumberAnimation {
            target: piece
            property: "scale"
            to: 1
            duration: piece.duration
        }
    }

    objectName: "PIECE_" + picture
    width: cardWidth
    height: width * shape
    x: middleX - width / 2
    y: middleY - height / 2
    z: level + (isCarried ? 2000 + carriedAs : isMoving && isFar ? 1000 : 0)
    rotation: isCarried ? carriedAngle : angle
    visible: !isGone || isMoving
    opacity: isCarried ? 0.6 : 1
    transform: [
        Scale {
            origin.x: piece.width / 2
            origin.y: piece.height
            xScale: piece.grown
            yScale: piece.grown
        },
        Translate {
            x: piece.pullX
            y: piece.pullY - (finger.pressed ? piece.height * piece.lifts : 0)
        }
    ]

    Behavior on middleX {
        enabled: !piece.isStill && !piece.isPulled
        SequentialAnimation {
            id: goX
            PauseAnimation { duration: piece.delay }
            NumberAnimation {
                duration: piece.duration
                easing.type: piece.easing
            }
        }
    }
    Behavior on middleY {
        enabled: !piece.isStill && !piece.isPulled
        SequentialAnimation {
            id: goY
            PauseAnimation { duration: piece.delay }
            NumberAnimation {
                duration: piece.duration
                easing.type: piece.easing
            }
        }
    }
    Behavior on rotation {
        enabled: !piece.isStill
        SequentialAnimation {
            PauseAnimation { duration: piece.delay }
            NumberAnimation { duration: piece.duration }
        }
    }
    Behavior on faceUp {
        enabled: !piece.isStill
        SequentialAnimation {
            PauseAnimation { duration: piece.delay + piece.duration / 3 }
            PropertyAction {}
        }
    }

    // No binding: it would go on following the finger that carries another one.
    function pull() {
        if (!cloth || !isCarried)
            return;
        pullX = cloth.fingerX - placeX + (carriedAs - cloth.held) * width * 0.34;
        pullY = cloth.fingerY - placeY - height * 0.2;
    }
    // Sent elsewhere while it flies home, it goes on from where it is.
    function moved() {
        if (home.running) {
            pullX += wasX - placeX;
            pullY += wasY - placeY;
            home.restart();
        }
        wasX = placeX;
        wasY = placeY;
        isFar = home.running || Math.hypot(placeX - middleX, placeY - middleY) > width;
        pull();
    }
    onCarriedAsChanged: pull()
    onPlaceXChanged: moved()
    onPlaceYChanged: moved()
    Connections {
        target: piece.cloth
        enabled: piece.isCarried
        function onFingerXChanged() { piece.pull(); }
        function onFingerYChanged() { piece.pull(); }
    }
    onIsCarriedChanged: {
        isCarried ? home.stop() : home.restart();
        isFar = true;
        pull();
    }
    ParallelAnimation {
        id: home
        NumberAnimation {
            target: piece
            properties: "pullX,pullY"
            to: 0
            duration: 200
            easing.type: Easing.OutCubic
        }
    }

    MouseArea {
        id: finger
        property point start
        property bool drags: false

        anchors.fill: parent
        enabled: piece.canTouch
        cursorShape: Qt.PointingHandCursor
        preventStealing: true
        onPressed: mouse => {
            start = mapToItem(piece.cloth, mouse.x, mouse.y);
            drags = false;
        }
        onPositionChanged: mouse => {
            const at = mapToItem(piece.cloth, mouse.x, mouse.y);
            if (!drags && Math.hypot(at.x - start.x, at.y - start.y) > 24) {
                drags = true;
                piece.cloth.pick(piece.index, at);
            }
            if (!piece.isCarried)
                return;
            piece.cloth.follow(at);
            piece.cloth.pieces.drag(piece.index, at);
        }
        onReleased: mouse => {
            if (!drags) {
                piece.press();
                piece.cloth.pieces.touch(piece.index, start);
                return;
            }
            if (piece.isCarried)
                piece.cloth.pieces.drop(piece.index, mapToItem(piece.cloth, mouse.x, mouse.y));
            piece.cloth.letGo();
        }
        onCanceled: piece.cloth.letGo()
        onEnabledChanged: {  // the round is over in mid-drag
            if (!enabled && drags)
                piece.cloth.letGo();
        }
    }
}
