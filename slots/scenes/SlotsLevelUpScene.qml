import QtQuick
import engine
import shell
import portal
import slots

// A new level: its number, what it brings, and the button that takes it.
Scene {
    SlotsLevelUpController { id: up }
    Showeable {
        controller: up

        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent

            Picture {
                name: "sunburst"
                size: 1400
                x: 260
                y: -440
            }
            Panel {
                x: 460
                y: 226
                width: 1000
                height: 812
                paper: false

                CandyText {
                    text: Texts.get("SLOTS_NEW_LEVEL")
                    size: 96
                    x: 40
                    y: 122
                    width: 920
                    height: 152
                }
                Column {
                    x: 60
                    y: 274
                    spacing: 12
                    Repeater {
                        model: {  // four have room: the button tells the first one, too
                            const lines = [
                                { picture: "chip-gold", text: Texts.get("SLOTS_LEVEL_BONUS"), value: up.bonus },
                                { picture: "pack-2", text: Texts.get("SLOTS_LEVEL_GIFT"), value: up.gift },
                                { picture: "gem", text: Texts.get("SLOTS_LEVEL_LINE"), value: up.lineBet },
                                { picture: "gift", text: Texts.get("SLOTS_LEVEL_TIMER"), value: up.timerBonus },
                                { picture: "crown", text: Texts.get("SLOTS_LEVEL_NEXT"), value: up.gift && up.lineBet ? 0 : up.nextBonus },
                                { picture: "slots", text: Texts.get("SLOTS_NEW_MACHINE"), value: up.machine }
                            ];
                            return lines.filter(line => line.value).slice(-4);
                        }
                        BenefitLine {
                            required property var modelData
                            picture: modelData.picture
                            text: modelData.text
                            value: typeof modelData.value === "string" ? modelData.value : Texts.amount(modelData.value)
                            width: 880
                        }
                    }
                }
                PrimaryButton {
                    objectName: "BTN_Collect"
                    text: up.bonus ? Texts.get("SLOTS_COLLECT_CHIPS", Texts.amount(up.bonus)) : Texts.get("CONTINUE")
                    enabled: up.canCollect
                    size: 48
                    width: 640
                    height: 120
                    x: 180
                    y: 656
                }
            }
            Picture {
                name: "level-star"
                width: 520
                height: 400
                x: 700
                y: 14
            }
            CandyText {
                text: up.level
                size: 170
                x: 810
                y: 118
                width: 300
                height: 210
                light: "#FFFFFF"
                dark: "#FFF0C0"
                edge: "#A04A06"
            }
        }
        FlyingChips {
            flying: up.isCollecting && up.bonus > 0
            from: Qt.point(parent.width / 2, parent.height / 2 + 400)
            duration: 1000
            count: 12
        }
    }
}
