import QtQuick
import shell

// One reel of a small slot machine: the figure that counts in the middle, halves of its neighbours, and shade that makes
// it round. While `turning` its figures run through; then it comes to rest on `figure`, and bounces a little.
Item {
    id: reel

    property var figures: []  // names of pictures, in the order in which they go round
    property int figure: 0    // an index of these
    property bool turning: false
    property bool lit: false

    readonly property int each: height * 0.608
    property real place: figure  // of the reel: whole numbers have a figure in the middle

    function at(place) {
        const count = Math.max(1, figures.length);
        return figures[((place % count) + count) % count] ?? "";
    }

    function land() {
        runs.stop();
        lands.from = figure - 1.4;
        lands.to = figure;
        lands.restart();
    }

    width: 178
    height: 240

    onFigureChanged: {
        if (lands.running)
            land();
        else if (!turning)
            place = figure;
    }
    onTurningChanged: {
        if (turning) {
            lands.stop();
            runs.restart();
        } else {
            land();
        }
    }
    NumberAnimation {
        id: runs
        target: reel
        property: "place"
        from: 0
        to: reel.figures.length
        duration: 55 * reel.figures.length
        loops: 300  // two minutes: longer than any answer takes
    }
    NumberAnimation {
        id: lands
        target: reel
        property: "place"
        duration: 450
        easing.type: Easing.OutBounce
    }

    Flat {
        anchors.fill: parent
        radius: 26
        color: Theme.cream
        line: 6
        borderColor: reel.lit ? Theme.gold : "#D9A05E"
    }
    Item {
        anchors.fill: parent
        anchors.margins: 8
        clip: true
        Picture {
            visible: reel.lit
            name: "glow"
            tint: "#FFC23D"
            size: reel.height * 1.25
            anchors.centerIn: parent
        }
        Repeater {
            model: 4
            Picture {
                required property int index
                readonly property int whole: Math.floor(reel.place)
                name: reel.at(whole - index + 2)
                size: reel.height * 0.55
                height: reel.turning ? size * 1.25 : size  // in a rush
                fillMode: reel.turning ? Image.Stretch : Image.PreserveAspectFit
                opacity: reel.turning ? 0.7 : 1
                x: (parent.width - width) / 2
                y: (parent.height - size) / 2 + (index - 2 + reel.place - whole) * reel.each
            }
        }
        Rectangle {
            anchors.fill: parent
            gradient: Gradient {
                GradientStop { position: 0; color: "#B0402A12" }
                GradientStop { position: 0.24; color: "#00402A12" }
                GradientStop { position: 0.76; color: "#00402A12" }
                GradientStop { position: 1; color: "#B0402A12" }
            }
        }
    }
}
