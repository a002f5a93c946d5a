import QtQuick
import engine
import shell
import videobingo

// Records in their sleeves: what I take out is mine, until the red one comes.
Scene {
    VideoBingoRecordsController { id: game }
    Image {
        anchors.fill: parent
        source: Pictures.named("backdrop-disco")
        fillMode: Image.PreserveAspectCrop
    }
    Showeable {
        controller: game

        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Picture {
                name: "deejay"
                width: 262
                height: 238
                x: 200
                y: 10
            }
            Title {
                text: Texts.get("VIDEOBINGO_RECORDS")
                size: 84
                x: 480
                y: 34
                width: 960
            }
            Label {
                text: Texts.get("VIDEOBINGO_RECORDS_TEXT")
                size: 38
                strong: false
                raised: true
                x: 480
                y: 144
                width: 960
                horizontalAlignment: Text.AlignHCenter
            }
            Flat {
                x: 1460
                y: 62
                width: 400
                height: 116
                color: Qt.alpha(Theme.night, 0.85)
                line: 5
                borderColor: Theme.gold
                Picture {
                    name: "chip-gold"
                    size: 88
                    x: 16
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.amount(game.sum)
                    size: 64
                    color: Theme.chips
                    x: 112
                    width: 264
                    anchors.verticalCenter: parent.verticalCenter
                    horizontalAlignment: Text.AlignHCenter
                }
            }
            Repeater {
                id: sleeves
                readonly property int columns: Math.ceil(game.records.length / 2)
                readonly property real pitch: Math.min(390, 1560 / columns)
                model: game.records.length
                RecordSleeve {
                    required property int index
                    readonly property var of: game.records[index] ?? ({})
                    objectName: "BTN_Record" + index
                    cover: index % 8 + 1
                    look: of.look ?? ""
                    prize: look === "end" ? Texts.get("VIDEOBINGO_END") : Texts.shortAmount(of.prize ?? 0)
                    enabled: game.canPick && !look
                    opacity: index < game.lit ? 1 : 0.3
                    width: sleeves.pitch - 24
                    height: width
                    x: 960 + (index % sleeves.columns - sleeves.columns / 2) * sleeves.pitch + 12
                    y: 258 + Math.floor(index / sleeves.columns) * 396
                }
            }
        }
    }
}
