import QtQuick
import engine
import shell
import bingo

// A card of 3 × 9 cells, fifteen of them with numbers. `missing` is how many the next prize still needs: one short for a
// line lights the row that lacks it, one short for the bingo turns the whole card to gold.
Item {
    id: card

    property var look: BingoLook.normal
    property var numbers: []   // 27, row by row; 0 is a blank
    property int marks: 0      // a bit for each cell
    property int hit: -1       // the cell that the newest ball has struck
    property string title
    property int missing: 0
    property string goal       // "for a line"
    property bool isForBingo: false
    property int row: -1       // that lacks one number
    property int wanted: 0     // this one
    property bool isWon: false
    property bool isPlain: false   // among others to choose from: nothing to count yet
    property int waiting: 0        // a bit for each cell that the player may mark by hand
    property bool moves: true
    property int stars: 0      // a bit for each cell that hides one
    property var gems: ({})    // cell: "red", "green" or "blue"

    readonly property Surface red: Surface {
        light: "#FF6A70"
        dark: "#D42B4A"
        rim: "#FFFBE6"
    }
    readonly property bool isTense: missing === 1 && !isPlain && !isWon
    readonly property bool isGolden: isWon || isTense && isForBingo
    readonly property int wantedAt: isTense && wanted ? numbers.indexOf(wanted) : -1

    function xOf(cell: int): real {
        return 18 + cell % 9 * 80;
    }
    function yOf(cell: int): real {
        return 64 + Math.floor(cell / 9) * 74;
    }

    width: 752
    height: 306

    Shadow {
        drop: 10
        opacity: 0.7
    }
    Loader {
        active: card.isGolden
        sourceComponent: Picture {
            name: "card-glow"
            x: -44
            y: -44
            width: card.width + 88
            height: card.height + 88
            fillMode: Image.Stretch
        }
    }
    Plate {
        anchors.fill: parent
        radius: 28
        lip: 9
        line: card.isGolden ? 6 : 0
        surface: Surface {
            light: card.isGolden ? "#FFF3BE" : "#FFFDF8"
            dark: card.isGolden ? "#FFC84A" : "#FFF3DC"
            rim: "#FFFBE6"
            edge: card.isGolden ? Theme.goldEdge : "#C79F63"
        }
    }
    Item {
        width: parent.width
        height: 54
        clip: true  // cuts the lower half off a plate that is round on all sides
        Plate {
            width: parent.width
            height: 100
            radius: 28
            line: card.isGolden ? 6 : Theme.rim
            surface: card.isGolden ? card.red : card.look.head
        }
    }
    Label {
        text: card.title
        size: 28
        raised: true
        color: Theme.cream
        opacity: 0.9
        x: 22
        y: 9
        width: lacks.x - x - 70
    }
    Label {
        id: lacks
        text: card.goal
        size: 30
        raised: true
        color: Theme.cream
        x: parent.width - width - 22
        y: 8
    }
    Flat {  // how many, larger than the words
        visible: !card.isWon && !card.isPlain
        width: 54
        height: 54
        color: card.isTense ? Theme.gold : Qt.alpha(Theme.dark, 0.26)
        line: card.isTense ? 4 : 0
        borderColor: "#FFFBE6"
        anchors.right: lacks.left
        anchors.rightMargin: card.isTense ? 20 : 10
        scale: card.isTense ? 1.24 : 0.88
        Label {
            text: card.missing
            size: 40
            color: card.isTense ? "#B4203A" : Theme.cream
            anchors.centerIn: parent
        }
    }
    Flat {
        x: 12
        y: 62
        width: parent.width - 24
        height: parent.height - 83
        radius: 18
        color: card.isGolden ? "#F29A2E" : card.look.ground
        line: 0
    }
    Picture {
        name: "card-print"
        x: 16
        y: 64
        width: 720
        height: 222
    }
    Flat {
        visible: card.isTense && card.row >= 0
        x: 5
        y: 60 + 74 * card.row
        width: parent.width - 10
        height: 79
        radius: 20
        color: Theme.gold
        line: 4
        borderColor: "#FFF3C4"
    }
    Loader {  // light behind the missing number
        active: card.wantedAt >= 0
        x: card.xOf(card.wantedAt) + 38
        y: card.yOf(card.wantedAt) + 36
        sourceComponent: Picture {
            name: "glow"
            size: 250
            x: -width / 2
            y: -height / 2
            opacity: 0.7 + 0.3 * sway.wave
            Sway {
                id: sway
                duration: 1800
                step: 100
            }
        }
    }
    Repeater {
        model: card.numbers.map((number, cell) => number > 0 ? cell : -1).filter(cell => cell >= 0)
        Picture {
            id: place
            required property int modelData
            readonly property int number: card.numbers[modelData]
            readonly property bool isMarked: (card.marks >> modelData & 1) > 0
            readonly property string treasure: isMarked ? "" : card.stars >> modelData & 1 ? "star" : modelData in card.gems ? "jewel-" + card.gems[modelData] : ""
            x: card.xOf(modelData)
            y: card.yOf(modelData)
            name: "number-tile"
            width: 76
            height: 72
            fillMode: Image.Stretch
            Picture {
                visible: place.isMarked
                name: "stamp-" + card.look.stamp
                size: 66
                anchors.centerIn: parent
                scale: place.isMarked ? 1 : 1.6
                Behavior on scale {
                    enabled: targetValue === 1 && card.moves
                    NumberAnimation { duration: 450; easing.type: Easing.OutBack }
                }
            }
            Label {
                text: place.number
                size: 46
                fontSizeMode: Text.FixedSize
                color: place.isMarked ? "white" : Theme.ink
                anchors.centerIn: parent
            }
            Loader {
                active: place.treasure !== ""
                x: 47
                y: -3
                sourceComponent: Picture {
                    name: place.treasure
                    size: 32
                }
            }
            Loader {
                active: (card.waiting >> place.modelData & 1) > 0
                anchors.fill: parent
                sourceComponent: Touchable {
                    objectName: "BTN_Mark"
                    activeFocusOnTab: false
                    onClicked: select(place.number)
                    Flat {
                        anchors.fill: parent
                        anchors.margins: 3
                        radius: 16
                        color: Qt.alpha(Theme.gold, 0.36)
                        line: 0
                    }
                }
            }
        }
    }
    Ring {  // where the newest ball has just hit
        visible: card.hit >= 0
        x: card.xOf(card.hit)
        y: card.yOf(card.hit) - 2
        width: 76
        height: 76
        thickness: 7
        color: Theme.gold
    }
    Loader {  // the missing number
        active: card.wantedAt >= 0
        x: card.xOf(card.wantedAt) + 38
        y: card.yOf(card.wantedAt) + 36
        sourceComponent: Item {
            Picture {
                name: "number-tile-lit"
                width: 100
                height: 94
                fillMode: Image.Stretch
                anchors.centerIn: parent
            }
            Label {
                text: card.wanted
                size: 58
                color: "#B4203A"
                anchors.centerIn: parent
                anchors.verticalCenterOffset: -2
            }
        }
    }
}
