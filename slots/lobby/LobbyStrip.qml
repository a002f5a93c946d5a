import QtQuick
import shell
import slots

// Below the lobby's machines: the timer's gift, friends' gifts, and the best players.
Item {
    id: bottom

    readonly property bool isPouring: strip.isPouring
    readonly property int second: strip.hasBonus ? 624 : 60

    width: 1920
    height: 222

    SlotsStripController { id: strip }

    Item {  // the timer's gift
        visible: strip.hasBonus
        x: 60
        width: 540
        height: 190
        Plate {
            anchors.fill: parent
            radius: 40
            lip: 10
            line: 5
            surface: Surface {
                light: "#7A4AE0"
                dark: "#42208E"
                rim: strip.isReady ? Theme.gold : Theme.line
                edge: "#200A52"
            }
        }
        Repeater {
            model: strip.isReady ? 14 : 0
            Picture {
                required property int index
                name: index % 2 ? "lamp-on" : "lamp-off"
                size: 38
                x: 34 + index * 36.2 - size / 2
                y: -size / 2 + 3
            }
        }
        Picture {
            visible: strip.isReady
            name: "glow"
            size: 260
            x: -30
            y: -36
        }
        Picture {
            name: "gift"
            size: 158
            x: 22
            y: 8
        }
        Row {
            x: 198 + (316 - width) / 2
            y: 18
            spacing: 12
            Picture {
                name: "chip-gold"
                size: 58
            }
            Label {
                text: Texts.amount(strip.bonus)
                size: 50
                color: Theme.chips
                raised: true
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        PrimaryButton {
            objectName: "BTN_Timer"
            visible: strip.isReady
            text: Texts.get("SLOTS_COLLECT")
            busy: strip.isCollecting
            enabled: !strip.isCollecting
            width: 316
            height: 86
            x: 198
            y: 86
        }
        Pill {
            visible: !strip.isReady
            icon: "clock"
            text: strip.countdown.text
            x: 198 + (316 - width) / 2
            y: 94
        }
    }
    Pressable {
        id: gifts
        objectName: "BTN_Gifts"
        visible: strip.hasGifts
        x: bottom.second
        width: 208
        height: 190
        Plate {
            anchors.fill: parent
            radius: 40
            lip: 10
            line: 4
            sink: gifts.sink
            surface: Surfaces.tool
        }
        Picture {
            name: "letter"
            size: 112
            x: 48
            y: 12 + gifts.sink
        }
        Label {
            text: Texts.get("SLOTS_GIFTS")
            size: 34
            x: 10
            width: parent.width - 20
            y: 126 + gifts.sink
            horizontalAlignment: Text.AlignHCenter
        }
        Badge {
            text: strip.gifts || ""
            size: 30
            x: parent.width - width + 6
            y: -10
        }
    }
    Pressable {
        id: best
        objectName: "BTN_Best"
        x: bottom.second + (strip.hasGifts ? 232 : 0)
        width: 1860 - x
        height: 190
        visible: strip.best.length > 0

        readonly property real place: (width - 234) / (strip.best.length - 1 || 1)

        Plate {
            anchors.fill: parent
            radius: 40
            lip: 10
            line: 4
            sink: best.sink
            surface: Surfaces.night
        }
        Repeater {
            model: strip.best
            Item {
                id: player
                required property var modelData
                required property int index
                x: index ? 230 + (index - 1) * best.place : 14
                y: best.sink
                width: index ? best.place : 214
                height: 180

                PlayerPicture {
                    id: face
                    userName: player.modelData.name
                    avatarUrl: player.modelData.picture
                    size: player.index ? 92 : 102
                    framed: player.index === 0 || player.modelData.isMine
                    x: (parent.width - width) / 2
                    y: player.index ? 16 : 8
                }
                Picture {
                    visible: player.index === 0
                    name: "crown"
                    size: 62
                    x: (parent.width - width) / 2
                    y: -30
                }
                Flat {
                    width: 44
                    height: 44
                    color: player.index === 0 ? Theme.gold : Theme.deep
                    line: 3
                    borderColor: Theme.cream
                    x: face.x + face.width - 34
                    y: face.y + face.height - 42
                    Label {
                        text: player.modelData.place
                        size: 28
                        color: player.index === 0 ? Theme.ink : Theme.cream
                        anchors.centerIn: parent
                    }
                }
                Label {
                    text: player.modelData.name
                    size: 28
                    color: player.modelData.isMine ? Theme.chips : Theme.cream
                    x: 4
                    width: parent.width - 8
                    y: 108
                    horizontalAlignment: Text.AlignHCenter
                }
                Label {
                    text: Texts.get("SLOTS_OPENS_ON", player.modelData.level)
                    size: 28
                    color: Theme.chips
                    x: 4
                    width: parent.width - 8
                    y: 138
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
        Rectangle {
            x: 230
            y: 24
            width: 3
            height: 130
            color: Theme.line
        }
    }
}
