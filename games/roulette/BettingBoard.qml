import QtQuick
import shell

// The board: a finger slides over it, what a chip would be on lights up, and where it lifts the chip drops. Held, the
// board grows under it and moves against it, so that all of it can be reached.
Item {
    id: board

    required property var controller  // mayBet, hasTrack, lit, piles, spots, point(), leave(), drop() and laid
    property var outside: [Texts.get("ROUL_DOZEN_1"), Texts.get("ROUL_DOZEN_2"), Texts.get("ROUL_DOZEN_3"), "1 – 18", Texts.get("ROUL_EVEN"), "", "",
                           Texts.get("ROUL_ODD"), "19 – 36"]

    // Where the finger is on the board as it lies when it has not grown: there the grown one has the same place.
    function follow(x, y) {
        zoom.origin.x += (x - zoom.origin.x) * zoom.xScale;
        zoom.origin.y += (y - zoom.origin.y) * zoom.yScale;
        controller.point(zoom.origin.x, zoom.origin.y);
    }

    width: 1400
    height: 500

    transform: Scale {
        id: zoom
        property bool isOn: false
        xScale: isOn ? 1.4 : 1
        yScale: xScale
        Behavior on xScale {
            NumberAnimation {
                duration: 250
                easing.type: Easing.OutCubic
            }
        }
    }

    Plate {  // the cloth under it, while it covers its surroundings
        visible: zoom.xScale > 1.01
        anchors.fill: parent
        anchors.margins: -20
        radius: 40
        line: 4
        surface: Surface {
            light: "#A83A5B"
            dark: "#6E1F3D"
            rim: "#F0B03C"
        }
    }
    Picture {
        name: "roulette-board"
        width: 1400
        height: 332
    }
    Picture {
        visible: !board.controller.hasTrack
        name: "roulette-outside"
        y: 326
        width: 1400
        height: 170
    }
    Picture {
        visible: board.controller.hasTrack
        name: "roulette-track"
        y: 336
        width: 1400
        height: 164
    }
    Repeater {
        model: 3
        Label {
            required property int index
            text: "2 : 1"
            size: 34
            color: Theme.cream
            x: 1300
            y: 4 + index * 108
            width: 96
            height: 108
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Repeater {
        model: board.controller.hasTrack ? ["ROUL_TIER", "ROUL_VOISINS"] : []
        Label {
            required property string modelData
            required property int index
            text: Texts.get(modelData)
            size: 34
            color: Theme.cream
            x: 82 + index * 618
            y: 392
            width: 618
            height: 52
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Repeater {
        model: board.controller.hasTrack ? [] : board.outside
        Label {
            required property string modelData
            required property int index
            text: modelData
            size: 36
            color: Theme.cream
            x: (index < 3 ? 100 + index * 400 : 100 + (index - 3) * 200) + 12
            y: index < 3 ? 328 : 410
            width: (index < 3 ? 400 : 200) - 24
            height: 82
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Repeater {
        model: board.controller.lit.length
        Flat {
            required property int index
            readonly property var area: board.controller.lit[index] ?? { x: 0, y: 0, w: 0, h: 0 }
            x: area.x + 3
            y: area.y + 3
            width: area.w - 6
            height: area.h - 6
            radius: 18
            color: Qt.alpha(Theme.cream, 0.42)
            line: 4
            borderColor: Theme.gold
        }
    }
    Repeater {
        model: board.controller.spots
        Item {
            id: spot
            required property var modelData
            required property int index
            readonly property var pile: board.controller.piles[index] ?? {}
            readonly property bool hasChips: Boolean(pile.chips) || (pile.others ?? []).length > 0
            objectName: "SPOT_" + index
            x: modelData.x
            y: modelData.y
            Label {  // its number, which my chips cover; others' lie beside it
                visible: spot.index < 37 && Boolean(spot.pile.chips)
                text: spot.index
                size: 28
                raised: true
                x: -57
                y: spot.index ? -82 : -120
            }
            Loader {
                active: spot.hasChips
                visible: !(board.controller.hasTrack && spot.modelData.isLow)
                sourceComponent: ChipPile {
                    chips: spot.pile.chips ?? ""
                    sum: spot.pile.sum ?? 0
                    others: spot.pile.others ?? []
                }
            }
        }
    }
    MouseArea {
        id: finger
        anchors.fill: parent
        enabled: board.controller.mayBet
        hoverEnabled: true
        cursorShape: Qt.PointingHandCursor
        onPositionChanged: mouse => board.follow(mouse.x, mouse.y)
        onPressed: mouse => board.follow(mouse.x, mouse.y)
        onReleased: mouse => {
            zoom.isOn = false;
            board.controller.drop(mouse.x, mouse.y);
        }
        onCanceled: {
            zoom.isOn = false;
            board.controller.leave();
        }
        onExited: board.controller.leave()
        onEnabledChanged: zoom.isOn = false
    }
    Timer {
        interval: 600
        running: finger.pressed
        onTriggered: zoom.isOn = true
    }

    // How much a move has laid or taken, rising beside it.
    Flat {
        id: change
        property real rise: 0
        property alias text: by.text
        property alias tint: by.color
        property alias size: by.size
        width: by.implicitWidth + size
        height: 1.3 * size
        color: Qt.alpha(Theme.dark, 0.85)
        line: 0
        opacity: 0
        z: 1
        Label {
            id: by
            size: 44
            anchors.centerIn: parent
        }
        SequentialAnimation {
            id: rising
            ParallelAnimation {
                NumberAnimation {
                    target: change
                    property: "rise"
                    from: 0
                    to: 90
                    duration: 1000
                    easing.type: Easing.OutCubic
                }
                NumberAnimation {
                    target: change
                    property: "opacity"
                    from: 1
                    to: 0
                    duration: 1000
                    easing.type: Easing.InQuad
                }
            }
        }
    }
    Connections {
        target: board.controller
        function onLaid(x, y, by, isLarge) {
            change.text = (by > 0 ? "+" : "–") + Texts.amount(Math.abs(by));
            change.tint = by > 0 ? Theme.turn : Theme.dangerOnNight;
            change.size = isLarge ? 76 : 44;
            change.x = Qt.binding(() => x + (isLarge ? -change.width / 2 : 30));
            change.y = Qt.binding(() => y - 60 - change.rise);
            rising.restart();
        }
    }
}
