import QtQuick
import engine
import shell
import bingo

Scene {
    CardOrderController { id: order }
    Showeable {
        controller: order
        onBack: panel.close()

        ColouredPanel {
            id: panel
            look: BingoLook.of(order.kind)
            title: Texts.get("BUY_AUTOMATIC")
            width: 1100
            height: 908
            anchors.centerIn: parent

            Label {
                text: order.isRunning ? Texts.get("BINGO_ORDER_RUNS", order.matches) : Texts.get("AUTOMATIC_PURCHASE_INFO")
                size: 34
                strong: false
                color: Theme.cream
                x: 60
                y: 150
                width: parent.width - 120
                horizontalAlignment: Text.AlignHCenter
            }
            component Count: Item {
                id: row
                property string title
                property string picture
                property alias slider: slider.objectName
                property alias count: slider.count
                property alias most: slider.most
                x: 40
                width: parent.width - 80
                height: 194
                Flat {
                    anchors.fill: parent
                    radius: 40
                    color: Qt.alpha(Theme.dark, 0.32)
                    line: 0
                }
                Picture {
                    name: row.picture
                    width: 176
                    height: 132
                    x: 20
                    y: 30
                }
                Label {
                    text: row.title
                    size: 36
                    color: Theme.cream
                    x: 216
                    y: 14
                    width: 776
                }
                CountSlider {
                    id: slider
                    x: 216
                    y: 60
                    width: 776
                }
            }
            Count {
                y: 214
                title: Texts.get("BINGO_ORDER_CARDS")
                picture: "cards-few"
                slider: "SLD_Cards"
                count: order.cards
                most: order.mostCards
            }
            Count {
                y: 428
                title: Texts.get("BINGO_ORDER_MATCHES")
                picture: "ball-covered"
                slider: "SLD_Matches"
                count: order.matches
                most: order.mostMatches
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 656
                spacing: 20
                Label {
                    text: order.cards + " × " + order.matches + " × " + Texts.amount(order.price) + " ="
                    size: 40
                    color: Theme.cream
                    anchors.verticalCenter: parent.verticalCenter
                }
                Picture {
                    name: "chip-gold"
                    size: 70
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(order.cards * order.matches * order.price)
                    size: 64
                    raised: true
                    color: Theme.chips
                }
            }
            QuietButton {
                objectName: "BTN_Cancel"
                visible: order.isRunning
                text: Texts.get("BINGO_ORDER_CANCEL")
                enabled: !order.isAsking
                x: 50
                y: 758
                width: 380
                height: 112
            }
            PrimaryButton {
                objectName: "BTN_Order"
                text: order.isOther ? Texts.get("BINGO_ORDER", order.cards * order.matches) : Texts.get("CLOSE")
                busy: order.isAsking
                size: 46
                x: order.isRunning ? 460 : (parent.width - width) / 2
                y: 758
                width: 590
                height: 112
            }
        }
    }
}
