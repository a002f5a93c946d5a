import QtQuick
import engine
import shell
import poker

// Help and rules: a panel that slides in from the left. A tap beside it sends it back.
KeyFence {
    id: side

    required property PokerController controller

    readonly property bool isOpen: controller.hasHelp || controller.hasRules
    property bool isRules: false  // also while it goes

    anchors.fill: parent
    visible: isOpen || panel.x > -panel.width
    closed: isOpen
    onBack: panel.close()

    Connections {
        target: side.controller
        function onChanged() {
            if (side.isOpen)
                side.isRules = side.controller.hasRules;
        }
    }
    Pressable {
        objectName: "BTN_CloseSide"
        enabled: side.isOpen
        anchors.fill: parent
    }
    MouseArea { anchors.fill: panel }  // nor does it let a touch through
    Panel {
        id: panel
        title: Texts.get(side.isRules ? "POK_RULES" : "POKER_HELP")
        closable: true
        width: 880
        height: 1020
        x: side.isOpen ? 30 : -width - 40
        anchors.verticalCenter: parent.verticalCenter
        Behavior on x {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutQuart
            }
        }

        HandRanks {
            visible: side.isRules
            x: 40
            y: 24
            width: parent.width - 80
        }
        Flickable {
            visible: !side.isRules
            x: 48
            width: parent.width - 96
            height: parent.height - 8
            contentHeight: told.height + 60
            clip: true
            Column {
                id: told
                y: 30
                width: parent.width
                spacing: 22

                Label {
                    text: Texts.get("POKER_LAST_HAND")
                    size: 42
                    width: parent.width
                }
                Label {
                    visible: side.controller.lastHand.length === 0
                    text: Texts.get("POKER_NO_HAND")
                    strong: false
                    width: parent.width
                    wrapMode: Text.WordWrap
                }
                Repeater {
                    model: side.controller.lastHand
                    Item {
                        id: row
                        required property var modelData
                        width: parent.width
                        height: modelData.cards.length > 0 ? 82 : words.height
                        Label {
                            id: words
                            text: row.modelData.text
                            strong: row.modelData.cards.length === 0
                            wrapMode: row.modelData.cards.length === 0 ? Text.WordWrap : Text.NoWrap
                            width: parent.width - row.modelData.cards.length * 62
                            y: row.modelData.cards.length > 0 ? 18 : 0
                        }
                        MiniCards {
                            cards: row.modelData.cards
                            anchors.right: parent.right
                        }
                    }
                }
                Item {
                    width: 1
                    height: 10
                }
                Label {
                    text: Texts.get("POKER_GOOD_TO_KNOW")
                    size: 42
                    width: parent.width
                }
                Repeater {
                    model: 4
                    Label {
                        required property int index
                        text: Texts.get("POKER_HINT_" + (index + 1))
                        strong: false
                        size: 32
                        wrapMode: Text.WordWrap
                        width: parent.width
                    }
                }
            }
        }
    }
}
