import QtQuick
import shell
import bingo

// The balls of the match: the newest rolls into its ring of lamps from above, those before it move on along the rail.
Item {
    id: track

    property var balls: []  // in their order
    property real speed: 1
    property bool moves: true
    property int shown: 7   // on the rail

    readonly property var tilts: [9, -12, 6, -7, 13, -5, 8, -9, 4]

    width: 1290
    height: 290

    Flat {
        x: 200
        y: 28
        width: 930
        height: 122
        radius: 61
        color: "#0A1838"
        line: 6
        borderColor: "#E9A63A"
    }
    Picture {
        name: "glow"
        size: 470
        opacity: 0.75
        x: 142 - width / 2
        y: 142 - height / 2
    }
    Picture {
        name: "lamp-ring"
        size: 300
        x: -8
        y: -8
    }
    // Each item shows every ninth ball, and is free again when its ball has left the rail.
    Repeater {
        model: track.shown + 2
        Item {
            id: place
            required property int index
            readonly property int age: {  // 0 is the newest
                const older = (track.balls.length - 1 - index) % (track.shown + 2);
                return older >= 0 && older < track.balls.length ? older : -1;
            }

            // To where a ball of this age lies. All of it is worked out here: when the age changes, what is bound to it
            // may not have changed yet.
            function go() {
                const isNewest = age <= 0;
                const at = isNewest ? Qt.point(142, 141) : Qt.point(342 + 116 * (age - 1), 89);
                const turn = isNewest ? 0 : track.tilts[(track.balls.length - 1 - age) % 9];
                slide.stop();
                if (!isNewest && track.moves) {
                    toX.to = at.x;
                    toY.to = at.y;
                    over.from = turn - 360;  // it rolls once over
                    over.to = turn;
                    return slide.start();
                }
                x = at.x;
                y = at.y;
                ball.scale = isNewest ? 1 : 0.5;
                ball.rotation = turn;
                if (age === 0 && track.moves)
                    fall.restart();
            }
            visible: age >= 0 && (age <= track.shown || slide.running)
            onAgeChanged: go()
            Component.onCompleted: go()

            ParallelAnimation {
                id: slide
                NumberAnimation { id: toX; target: place; property: "x"; duration: 300; easing.type: Easing.InOutQuad }
                NumberAnimation { id: toY; target: place; property: "y"; duration: 300; easing.type: Easing.InOutQuad }
                NumberAnimation { target: ball; property: "scale"; to: 0.5; duration: 300; easing.type: Easing.InOutQuad }
                NumberAnimation { id: over; target: ball; property: "rotation"; duration: 300; easing.type: Easing.InOutQuad }
            }
            NumberAnimation {
                id: fall
                target: ball
                property: "drop"
                from: -290
                to: 0
                duration: 1000 / track.speed
                easing.type: Easing.OutBounce
            }
            BingoBall {
                id: ball
                property real drop: 0
                number: track.balls[track.balls.length - 1 - place.age] ?? 1
                size: 208
                x: -width / 2
                y: -height / 2 + drop
            }
        }
    }
    Flat {  // light on the rail's glass
        x: 290
        y: 40
        width: 820
        height: 16
        color: Qt.alpha("white", 0.16)
        line: 0
    }
    Flat {
        visible: track.balls.length > 0
        width: counted.implicitWidth + 44
        height: 56
        color: Theme.night
        line: 4
        borderColor: Theme.gold
        x: 142 - width / 2
        y: 240
        Label {
            id: counted
            text: Texts.get("BINGO_BALL", track.balls.length)
            size: 32
            color: Theme.chips
            anchors.centerIn: parent
        }
    }
}
