import QtQuick
import shell
import bingo

// Over the shop, for a newcomer: the caller tells what to do, a hand shows where, and all else is dark. The match itself
// is played in full light.
Item {
    id: lesson

    property real beyond: 0  // so much further the window reaches, on each side and above and below
    property real above: 0

    readonly property int packs: 4  // that the shop shows
    readonly property bool isAsking: tutorial.step === "ask"  // whose prizes and cards count isn't known yet
    readonly property bool isTelling: tutorial.step === "cards" || tutorial.step === "end"

    anchors.fill: parent

    BingoTutorialController { id: tutorial }

    Item {
        id: shelf  // where they lie in the shop
        x: 462
        y: 338 + lesson.above / 2
        width: 358 * lesson.packs - 16
        height: 452
    }
    Item {
        visible: lesson.isTelling
        x: -lesson.beyond
        y: -lesson.above
        width: parent.width + 2 * lesson.beyond
        height: parent.height + 2 * lesson.above
        DynamicMaskComponent {
            target: shelf
            margin: 30
        }
    }
    Item {
        visible: lesson.isTelling
        anchors.fill: parent
        Picture {
            name: "caller"
            width: 448
            height: 500
            x: 2
            y: 442 + lesson.above
        }
        Item {
            x: 26
            y: 424 + lesson.above - height  // grows upwards
            width: 400
            height: words.height + 48
            Flat {
                anchors.fill: parent
                radius: 32
                color: Theme.cream
                line: 0
            }
            Picture {
                name: "bubble-tail-down"
                width: 44
                height: 30
                x: 150
                y: parent.height - 4
            }
            Label {
                id: words
                objectName: "TXT_Tutorial"
                text: Texts.get(tutorial.step === "end" ? "FTUE_BINGO_STEP_4" : "FTUE_BINGO_STEP_1")
                size: 36
                color: Theme.ink
                x: 24
                y: 24
                width: parent.width - 48
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
            }
        }
        PointSelectorComponent {  // one pack after the other
            id: hand
            property int at: 0
            x: shelf.x + 171 + 358 * at
            y: shelf.y + 420
            direction: "up"
            Behavior on x { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
            Timer {
                interval: 2000
                repeat: true
                running: lesson.isTelling
                onTriggered: hand.at = (hand.at + 1) % lesson.packs
            }
        }
        QuietButton {
            objectName: "BTN_SkipTutorial"
            visible: tutorial.step === "cards"
            text: Texts.get("FTUE_SKIP")
            x: 1880 - width
            y: 948 + lesson.above
        }
        PrimaryButton {
            objectName: "BTN_PlayBingo"
            visible: tutorial.step === "end"
            text: Texts.get("BINGO_PLAY_ON")
            x: 1880 - width
            y: 940 + lesson.above
        }
    }
}
