import QtQuick
import engine
import shell
import bingo

Scene {
    CardChoiceController { id: choice }
    Showeable {
        controller: choice
        onBack: panel.close()

        Panel {
            id: panel
            paper: false
            title: Texts.get("BINGO_CHOOSE_CARDS")
            closable: true
            width: 1620
            height: 984
            anchors.centerIn: parent

            Flickable {
                id: list
                objectName: "LST_Cards"
                x: 14
                y: 6
                width: parent.width - 28
                height: 694
                contentHeight: grid.height + 2 * grid.y
                boundsBehavior: Flickable.DragOverBounds
                clip: true
                Grid {
                    id: grid
                    columns: 3
                    x: 34
                    y: 24
                    columnSpacing: 20
                    rowSpacing: 15
                    Repeater {
                        model: choice.cards.length
                        Pressable {
                            id: place
                            required property int index
                            readonly property var card: choice.cards[index] ?? { numbers: [] }
                            readonly property bool isChosen: choice.chosen[index] ?? false
                            objectName: "BTN_Card"
                            width: 494
                            height: 201
                            enabled: !card.isMine
                            isOnce: true
                            onClicked: select(index)
                            Flat {
                                visible: place.isChosen
                                anchors.fill: parent
                                anchors.margins: -10
                                radius: 28
                                color: Theme.gold
                                line: 4
                                borderColor: "#FFF7DC"
                            }
                            BingoCard {
                                look: BingoLook.of(choice.kind)
                                numbers: place.card.numbers
                                title: Texts.get("BINGO_CARD_NUMBER", place.index + 1)
                                isPlain: true
                                scale: 494 / 752
                                transformOrigin: Item.TopLeft
                            }
                            Flat {
                                visible: place.card.isMine ?? false
                                anchors.fill: parent
                                radius: 18
                                color: Qt.alpha(Theme.night, 0.6)
                                line: 0
                            }
                            Flat {
                                visible: place.card.isMine ?? false
                                anchors.centerIn: parent
                                width: mine.implicitWidth + 60
                                height: 66
                                color: Theme.night
                                line: 3
                                Label {
                                    id: mine
                                    text: Texts.get("BINGO_YOURS")
                                    color: Theme.cream
                                    anchors.centerIn: parent
                                }
                            }
                            Flat {
                                visible: place.isChosen
                                width: 72
                                height: 72
                                x: parent.width - 52
                                y: -22
                                color: Theme.success
                                line: 5
                                borderColor: Theme.cream
                                Icon {
                                    name: "check"
                                    line: true
                                    size: 42
                                    anchors.centerIn: parent
                                }
                            }
                            FocusRing {
                                control: place
                                radius: 28
                            }
                        }
                    }
                }
            }
            Scrollbar {
                view: list
                anchors.right: parent.right
                anchors.rightMargin: 12
                y: 16
                height: 674
            }
            Rectangle {
                x: 4
                y: 700
                width: parent.width - 8
                height: 4
                color: Theme.line
            }
            QuietButton {
                objectName: "BTN_Others"
                text: Texts.get("CHANGE_CARDS")
                icon: "arrows-clockwise"
                busy: choice.isChanging
                enabled: !choice.isFull
                x: 40
                y: 722
                width: 440
                height: 112
            }
            Row {
                visible: choice.count > 0
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.horizontalCenterOffset: 10
                y: 732
                spacing: 20
                Label {
                    text: choice.count + " × " + Texts.amount(choice.price)
                    size: 40
                    color: Theme.mist
                    anchors.verticalCenter: parent.verticalCenter
                }
                Picture {
                    name: "chip-gold"
                    size: 76
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(choice.count * choice.price)
                    size: 64
                    color: Theme.chips
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            Label {
                visible: choice.count === 0
                readonly property bool tellsBought: choice.bought > 0 && !choice.isFull
                text: tellsBought ? Texts.get("BINGO_OWNED", choice.bought) : Texts.get(choice.isFull ? "BINGO_MOST_CARDS" : "POPUP_SELECT_CARDS")
                size: tellsBought ? 40 : 34
                strong: tellsBought
                color: tellsBought ? Theme.turn : Theme.mist
                x: 510
                y: 722
                width: 600
                height: 112
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
            PrimaryButton {
                objectName: "BTN_Buy"
                text: choice.count > 0 ? Texts.get("BINGO_BUY_CARDS", choice.count) : Texts.get("BUY")
                enabled: choice.count > 0
                busy: choice.isBuying
                size: 46
                x: 1140
                y: 722
                width: 440
                height: 112
            }
        }
    }
}
