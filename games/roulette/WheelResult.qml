import QtQuick
import shell
import tables
import roulette

// Beside the wheel: no more bets, then the number, then who has won.
Item {
    id: result

    required property RouletteTableController controller
    readonly property int number: controller.number
    property int last: 0  // it is seen until the wheel has gone

    onNumberChanged: if (number >= 0) last = number

    width: 620
    height: 850

    Title {
        id: closed
        visible: !result.controller.hasResult
        text: Texts.get("ROUL_NO_MORE_BETS")
        width: parent.width
        y: 170
        SequentialAnimation on opacity {
            running: closed.visible
            loops: 5
            NumberAnimation {
                to: 0.25
                duration: 250
            }
            NumberAnimation {
                to: 1
                duration: 250
            }
        }
    }
    Label {
        visible: !result.controller.hasResult
        text: Texts.get("ROUL_MY_BET", Texts.amount(result.controller.currentBet))
        size: 40
        color: Theme.chips
        width: parent.width
        y: 250
        horizontalAlignment: Text.AlignHCenter
    }
    NumberDisc {
        visible: result.controller.hasResult
        number: result.last
        isBright: true
        width: 220
        anchors.horizontalCenter: parent.horizontalCenter
        y: 10
        scale: visible ? 1 : 0.4
        Behavior on scale {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutBack
            }
        }
    }
    Pressable {
        objectName: "BTN_CloseWinners"
        visible: result.controller.hasWinners
        y: 250
        width: parent.width
        height: list.height + 40
        Plate {
            anchors.fill: parent
            radius: Theme.panelRadius
            line: 4
            surface: Surfaces.night
        }
        Column {
            id: list
            x: 20
            y: 20
            width: parent.width - 40
            spacing: 10
            Repeater {
                model: result.controller.winners.slice(0, 4)
                Item {
                    id: row
                    required property var modelData
                    width: list.width
                    height: 72
                    Flat {
                        anchors.fill: parent
                        radius: 24
                        color: row.modelData.isMe ? (row.modelData.won > 0 ? Theme.success : Theme.raised) : Theme.deep
                        line: 0
                    }
                    Face {
                        x: 8
                        y: 6
                        size: 60
                        face: row.modelData
                        framed: false
                    }
                    Label {
                        text: row.modelData.name ?? ""
                        size: 32
                        color: Theme.cream
                        x: 84
                        width: parent.width - 330
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Label {
                        text: (row.modelData.won > 0 ? "+ " : "") + Texts.amount(row.modelData.won)
                        size: 36
                        color: Theme.chips
                        anchors.right: parent.right
                        anchors.rightMargin: 24
                        anchors.verticalCenter: parent.verticalCenter
                    }
                }
            }
        }
    }
}
