import QtQuick
import engine
import shell
import videobingo

// Records in their sleeves: what I take out is mine, until the red one comes. Some machines want them dragged onto
// turntables.
Scene {
    VideoBingoRecordsController { id: game }
    Showeable {
        controller: game

        Image {
            anchors.fill: parent
            source: Pictures.named("backdrop-disco")
            fillMode: Image.PreserveAspectCrop
        }
        CustomSoundFX { fx: "records" }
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
                text: Texts.get(game.areDragged ? "VIDEOBINGO_RECORDS_DRAG" : "VIDEOBINGO_RECORDS_TEXT")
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
                id: plates  // the turntables
                property var taken: []
                readonly property int reach: 250

                // The nearest free one, or -1.
                function near(x, y) {
                    let best = -1, distance = reach;
                    for (let i = 0; i < count; ++i) {
                        const away = Math.hypot(itemAt(i).x - x, itemAt(i).y - y);
                        if (!taken.includes(i) && away < distance) {
                            best = i;
                            distance = away;
                        }
                    }
                    return best;
                }
                model: game.areDragged ? game.records.length : 0
                Flat {
                    required property int index
                    width: sleeves.side
                    height: width
                    x: 960 + (index - plates.count / 2) * (width + 14) + 7
                    y: 830
                    color: Qt.alpha("#12062E", 0.62)
                    line: 5
                    borderColor: Qt.alpha("#C9A8FF", 0.5)
                }
            }
            Repeater {
                id: sleeves
                readonly property int columns: Math.ceil(game.records.length / 2)
                readonly property real pitch: Math.min(game.areDragged ? 300 : 390, 1560 / columns)
                readonly property real side: game.areDragged ? Math.min(200, 1700 / Math.max(1, game.records.length))
                    : pitch - 24
                model: game.records.length
                RecordSleeve {
                    id: sleeve

                    required property int index
                    readonly property var of: game.records[index] ?? ({})
                    readonly property real homeX: 960 + (index % sleeves.columns - sleeves.columns / 2) * sleeves.pitch
                        + (sleeves.pitch - width) / 2
                    readonly property real homeY: game.areDragged ? 270 + Math.floor(index / sleeves.columns) * 240
                        : 258 + Math.floor(index / sleeves.columns) * 396
                    property int plate: -1

                    objectName: "BTN_Record" + index
                    cover: index % 8 + 1
                    look: of.look ?? ""
                    prize: of.prize ?? 0
                    enabled: game.canPick && !look && plate < 0
                    opacity: index < game.lit ? 1 : 0.3
                    width: sleeves.side
                    height: width
                    x: homeX
                    y: homeY
                    z: hand.pressed ? 1 : 0

                    MouseArea {
                        id: hand
                        anchors.fill: parent
                        enabled: game.areDragged
                        drag.target: sleeve
                        cursorShape: Qt.OpenHandCursor
                        onReleased: {
                            sleeve.plate = plates.near(sleeve.x, sleeve.y);
                            if (sleeve.plate >= 0)
                                plates.taken = plates.taken.concat(sleeve.plate);
                            glide.restart();
                        }
                    }
                    ParallelAnimation {
                        id: glide
                        readonly property Item aim: sleeve.plate < 0 ? null : plates.itemAt(sleeve.plate)
                        onFinished: if (sleeve.plate >= 0) sleeve.press()
                        NumberAnimation {
                            target: sleeve
                            property: "x"
                            to: glide.aim?.x ?? sleeve.homeX
                            duration: 250
                            easing.type: Easing.OutSine
                        }
                        NumberAnimation {
                            target: sleeve
                            property: "y"
                            to: glide.aim?.y ?? sleeve.homeY
                            duration: 250
                            easing.type: Easing.OutSine
                        }
                    }
                }
            }
            PointSelectorComponent {  // one sleeve after the other
                id: finger
                property int turn: 0
                readonly property var rest: game.records.map((one, i) => one.look ? -1 : i).filter(i => i >= 0)
                readonly property Item at: rest.length ? sleeves.itemAt(rest[turn % rest.length]) : null
                visible: game.isFirst && game.canPick && Boolean(at)
                direction: "left"
                x: at ? at.x + at.width * 0.6 : 0
                y: at ? at.y + at.height / 2 : 0
                Sway {
                    running: finger.visible
                    duration: 1500
                    onCameRound: ++finger.turn
                }
            }
        }
    }
}
