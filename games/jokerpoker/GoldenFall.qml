import QtQuick
import engine
import shell
import tables

// The golden card has fallen: its pot is mine, as soon as I collect it.
KeyFence {
    id: fall

    property real won: 0

    anchors.fill: parent
    visible: won > 0
    closed: visible
    onBack: collect.clicked()

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.84
        MouseArea { anchors.fill: parent }
    }
    Item {
        width: 1920
        height: 1080
        anchors.centerIn: parent
        Picture {
            name: "sunburst"
            size: 1500
            x: 210
            y: -250
        }
        PlayingCard {
            face: "golden"
            width: 386
            x: 767
            y: 40
        }
        PrizeScroll {
            text: fall.visible ? Texts.get("JOKPOK_GOLDEN") : ""
            hue: "red"
            width: 1120
            x: 400
            y: 500
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 762
            spacing: 24
            Picture {
                name: "chips"
                size: 150
            }
            Label {
                id: sum
                property real counted: fall.won
                text: Texts.amount(Math.round(counted))
                size: 140
                color: Theme.chips
                raised: true
                anchors.verticalCenter: parent.verticalCenter
                Behavior on counted {
                    enabled: targetValue > 0
                    NumberAnimation { duration: 2000 }
                }
            }
        }
        PrimaryButton {
            id: collect
            objectName: "BTN_Collect"
            text: Texts.get("JOKPOK_COLLECT")
            size: 52
            width: 480
            height: 124
            anchors.horizontalCenter: parent.horizontalCenter
            y: 930
        }
    }
    Confetti { rains: fall.visible }
}
