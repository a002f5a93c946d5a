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
                y: 30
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
                        height: 286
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
                            y: 4
                            opacity: gem.owned < gem.needed ? 0.4 : 1
                        }
                        Label {
                            text: Texts.amount(gem.owned)
                            size: 76
                            color: Theme.ink
                            width: parent.width
                            y: 196
                            horizontalAlignment: Text.AlignHCenter
                        }
                    }
                }
            }
            Flat {  // all of these together make a card
                x: 50
                y: 336
                width: 1059
                height: 78
                color: Qt.alpha(Theme.paperEdge, 0.45)
                line: 0
                Row {
                    anchors.centerIn: parent
                    spacing: 16
                    Repeater {
                        model: ["blue", "green", "red"].map((color, i) => ({ color: color, count: exchange.needed[i] ?? 0 })).filter(gem => gem.count > 0)
                        Row {
                            id: part
                            required property int index
                            required property var modelData
                            spacing: 16
                            Label {
                                visible: part.index > 0
                                text: "+"
                                size: 44
                                color: Theme.ink
                                anchors.verticalCenter: parent.verticalCenter
                            }
                            Label {
                                text: part.modelData.count
                                size: 44
                                color: Theme.ink
                                anchors.verticalCenter: parent.verticalCenter
                            }
                            Picture {
                                name: "jewel-" + part.modelData.color
                                size: 58
                                anchors.verticalCenter: parent.verticalCenter
                            }
                        }
                    }
                    Label {
                        text: "= 1"
                        size: 44
                        color: Theme.ink
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Picture {
                        name: "cards-1"
                        width: 80
                        height: 60
                        anchors.verticalCenter: parent.verticalCenter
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
