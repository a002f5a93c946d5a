import QtQuick
import engine
import shell
import bingo

Scene {
    BingoController { id: controller }

    Rectangle {
        anchors.fill: parent
        color: Theme.night
    }
    Label {
        x: Theme.edge
        y: Theme.gap
        text: controller.room + "   " + controller.chips
    }
    Label {
        x: 960
        y: Theme.gap
        text: controller.won
        color: Theme.gold
    }

    // The newest ball rolls in from the left and pushes the others on. A Repeater makes all its items anew when their
    // number changes, so all ninety are there from the start.
    Repeater {
        model: 90
        Rectangle {
            readonly property int age: controller.balls.length - 1 - index  // less than 0: not called yet
            width: 120
            height: width
            radius: width / 2
            y: 100
            x: age < 0 ? -width : Theme.edge + age * 130
            color: Theme.sky
            visible: x > -width && x < 1920
            Behavior on x {
                enabled: controller.moves
                NumberAnimation { duration: 1000 / controller.speed; easing.type: Easing.OutCubic }
            }
            Label {
                anchors.centerIn: parent
                text: controller.balls[index] ?? ""
            }
        }
    }

    Repeater {
        model: controller.cards.length
        Rectangle {
            readonly property var card: controller.cards[index] ?? { numbers: [], place: 0, missing: 15, id: 0 }
            width: 590
            height: 230
            radius: Theme.gap
            color: card.missing === 1 ? Theme.gold : Theme.paper
            x: Theme.edge + (card.place % 3) * 610
            y: 260 + Math.floor(card.place / 3) * 250
            Behavior on x { enabled: controller.moves; NumberAnimation { duration: Theme.cardMove } }
            Behavior on y { enabled: controller.moves; NumberAnimation { duration: Theme.cardMove } }
            Repeater {
                model: 27
                Rectangle {
                    readonly property int number: card.numbers[index] ?? 0
                    readonly property int at: controller.balls.indexOf(number)
                    readonly property bool isMarked: number > 0 && at >= 0 && at < controller.seen
                    x: 12 + (index % 9) * 63
                    y: 12 + Math.floor(index / 9) * 69
                    width: 60
                    height: 66
                    color: isMarked ? Theme.turn : number > 0 ? "white" : Theme.paperEdge
                    scale: isMarked ? 1.0 : 0.94
                    Behavior on scale { enabled: controller.moves; NumberAnimation { duration: 450 / controller.speed; easing.type: Easing.OutBack } }
                    Text {
                        anchors.centerIn: parent
                        text: parent.number || ""
                        font.pixelSize: Theme.body
                    }
                }
            }
        }
    }
    PrimaryButton {
        objectName: "BTN_Buy"
        text: "+4"
        x: 1600
        y: 960
    }
}
