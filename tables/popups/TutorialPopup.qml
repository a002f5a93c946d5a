import QtQuick
import QtQml.Models
import engine
import shell
import tables

// The pages of a game's tutorial, turned by button or by swipe, and its rules behind them. In the game's room:
//   Scene {
//       TutorialPopup {
//           game: "rummy"
//           titles: "RUMMY_TUTO_TITLE"     // the first page's is RUMMY_TUTO_TITLE1
//           more: Texts.get("RUMMY_TUTO_MORE")  // rules that no page tells
//           TutorialPage { text: Texts.get("RUMMY_TUTO_1"); Picture { … } }
//       }
//   }
Showeable {
    id: popup

    property alias game: tutorial.game
    property string titles
    property string more
    default property alias pages: all.children

    controller: tutorial
    onBack: panel.close()

    component Rule: Label {
        strong: false
        lineHeight: 1.2
        wrapMode: Text.WordWrap
        width: rules.width
        bottomPadding: 32
    }
    TutorialPopupController {
        id: tutorial
        steps: all.count
    }
    Panel {
        id: panel
        title: Texts.get(tutorial.isRules ? "POK_RULES" : popup.titles + (tutorial.step + 1))
        closable: true
        width: 1480
        height: 960
        anchors.centerIn: parent

        Control {
            id: book
            objectName: "LST_Pages"
            visible: !tutorial.isRules
            x: 120
            y: 20
            width: parent.width - 240
            height: parent.height - 200
            clip: true
            ListView {
                id: list
                anchors.fill: parent
                orientation: ListView.Horizontal
                snapMode: ListView.SnapOneItem
                highlightRangeMode: ListView.StrictlyEnforceRange
                highlightMoveDuration: 300
                boundsBehavior: Flickable.DragOverBounds
                currentIndex: tutorial.step
                onCurrentIndexChanged: {
                    if (currentIndex !== tutorial.step)
                        book.select(currentIndex);
                    currentIndex = Qt.binding(() => tutorial.step);
                }
                model: ObjectModel {
                    id: all
                }
            }
        }
        Scrollbar {
            view: told
            visible: tutorial.isRules && told.contentHeight > told.height
            x: parent.width - 60
            y: told.y
            height: told.height
        }
        Flickable {
            id: told
            visible: tutorial.isRules
            x: 90
            y: 30
            width: parent.width - 180
            height: parent.height - 200
            contentHeight: rules.height
            clip: true
            Column {
                id: rules
                width: parent.width
                spacing: 8
                Repeater {
                    model: all.count
                    Column {
                        required property int index
                        width: rules.width
                        Label { text: Texts.get(popup.titles + (index + 1)) }
                        Rule { text: all.get(index).rule }
                    }
                }
                Rule { text: popup.more }
            }
        }
        IconButton {
            objectName: "BTN_Previous"
            visible: !tutorial.isRules && tutorial.step > 0
            icon: "caret-left"
            lineIcon: true
            x: 24
            y: (parent.height - 200) / 2
        }
        IconButton {
            objectName: "BTN_Next"
            visible: !tutorial.isRules && tutorial.step < tutorial.steps - 1
            icon: "caret-right"
            lineIcon: true
            x: parent.width - width - 24
            y: (parent.height - 200) / 2
        }
        Row {
            visible: !tutorial.isRules && tutorial.steps > 1
            spacing: 18
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height - 166
            Repeater {
                model: tutorial.steps
                Flat {
                    required property int index
                    width: 24
                    height: 24
                    color: index === tutorial.step ? Theme.gold : Theme.off
                    line: 0
                }
            }
        }
        SecondaryButton {
            objectName: "BTN_Rules"
            text: Texts.get(tutorial.isRules ? "TUTORIAL_BACK" : "RULES_KEY")
            width: 420
            height: 104
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height - 122
        }
    }
}
