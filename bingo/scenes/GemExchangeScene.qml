import QtQuick
import engine
import shell
import bingo

// What I have, what a card needs, how many I want.
Scene {
    GemExchangeController { id: exchange }
    Showeable {
        controller: exchange
        onBack: panel.close()

        Panel {
            id: panel
            title: Texts.get("BINGO_CARDS_FOR_GEMS")
            closable: true
            width: 1160
            height: 896
            anchors.centerIn: parent

            Row {
                x: 50
                y: 34
                spacing: 30
                Repeater {
                    model: ["blue", "green", "red"]
                    Item {
                        id: gem
                        required property int index
                        required property string modelData
                        readonly property color tone: ["#2F8BEF", "#27B872", "#F04A5E"][index]
                        readonly property int owned: exchange.owned[index] ?? 0
                        readonly property int needed: exchange.needed[index] ?? 0
                        width: 333
                        height: 366
                        Flat {
                            anchors.fill: parent
                            radius: 40
                            color: Qt.tint("white", Qt.alpha(gem.tone, 0.2))
                            line: 5
                            borderColor: Qt.alpha(gem.tone, 0.65)
                        }
                        Picture {
                            name: "jewel-" + gem.modelData
                            size: 200
                            x: 66
                            y: 12
                            opacity: gem.owned < gem.needed ? 0.4 : 1
                        }
                        Label {
                            text: Texts.amount(gem.owned)
                            size: 76
                            color: Theme.ink
                            width: parent.width
                            y: 206
                            horizontalAlignment: Text.AlignHCenter
                        }
                        Flat {
                            width: parent.width - 60
                            height: 58
                            x: 30
                            y: 294
                            color: gem.tone
                            line: 0
                            Label {
                                text: Texts.get("BINGO_N_A_CARD", gem.needed)
                                size: 30
                                color: "white"
                                x: 14
                                width: parent.width - 28
                                horizontalAlignment: Text.AlignHCenter
                                anchors.verticalCenter: parent.verticalCenter
                            }
                        }
                    }
                }
            }
            Picture {
                name: "cards-few"
                width: 220
                height: 165
                x: 46
                y: 424
                opacity: exchange.most > 0 ? 1 : 0.4
            }
            CountSlider {
                objectName: "SLD_Cards"
                visible: exchange.most > 1
                count: exchange.cards
                most: exchange.most
                x: 290
                y: 446
                width: 820
            }
            Words {
                visible: exchange.most < 2
                text: exchange.most === 1 ? Texts.get("BINGO_GEMS_FOR_ONE") : Texts.get("BINGO_TOO_FEW_GEMS")
                anchors.horizontalCenter: undefined
                width: 780
                x: 310
                y: 470
            }
            QuietButton {
                objectName: "BTN_Exchange1"
                visible: exchange.most > 1
                text: Texts.get("BINGO_JUST_ONE")
                enabled: !exchange.isAsking
                x: 50
                y: 632
                width: 250
                height: 116
            }
            QuietButton {
                objectName: "BTN_ExchangeAll"
                visible: exchange.most > 1
                text: Texts.get("B_EXCHANGE_ALL", exchange.most)
                enabled: !exchange.isAsking
                x: 322
                y: 632
                width: 250
                height: 116
            }
            PrimaryButton {
                objectName: "BTN_Exchange"
                text: Texts.get("BINGO_GET_N_CARDS", exchange.cards)
                enabled: exchange.most > 0
                busy: exchange.isAsking
                size: 46
                x: exchange.most > 1 ? 594 : (parent.width - width) / 2
                y: 632
                width: 516
                height: 116
            }
        }
    }
}
