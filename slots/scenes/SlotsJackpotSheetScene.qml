import QtQuick
import engine
import shell
import slots

Scene {
    id: scene
    SlotsJackpotSheetController { id: jackpot }
    SlotsSheet {
        controller: jackpot
        title: Texts.get(jackpot.title)
        sheetX: (scene.width - sheetWidth) / 2
        sheetY: 150
        sheetWidth: 760

        Row {
            spacing: 16
            anchors.horizontalCenter: parent.horizontalCenter
            Picture {
                name: jackpot.isHot ? "fire" : "chip-gold"
                size: 84
                anchors.verticalCenter: parent.verticalCenter
            }
            Label {
                text: Texts.amount(jackpot.chips)
                size: 72
                color: Theme.chips
                raised: true
            }
        }
        Label {
            text: Texts.get("JACKPOT_BY_CHANCE")
            size: 30
            strong: false
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            visible: jackpot.winners.length > 0
            text: Texts.get("SLOTS_LAST_WINNERS")
            size: 32
            color: Theme.mist
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Repeater {
            model: jackpot.winners
            Flat {
                id: winner
                required property var modelData
                width: 696
                height: 104
                radius: 28
                line: 0
                color: Qt.alpha(Theme.dark, 0.42)
                PlayerPicture {
                    userName: winner.modelData.name
                    avatarUrl: winner.modelData.picture
                    size: 88
                    framed: false
                    x: 14
                    y: 8
                }
                Label {
                    text: winner.modelData.name
                    size: 36
                    x: 122
                    width: 290
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(winner.modelData.chips)
                    size: 38
                    color: Theme.chips
                    x: 420
                    width: 250
                    horizontalAlignment: Text.AlignRight
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
}
