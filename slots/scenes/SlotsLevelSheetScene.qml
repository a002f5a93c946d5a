import QtQuick
import engine
import shell
import slots

Scene {
    SlotsLevelSheetController { id: level }
    SlotsSheet {
        controller: level
        title: Texts.get("SLOTS_OPENS_ON", level.level)
        sheetX: Fit.left + 150
        sheetY: 180
        sheetWidth: 760

        Repeater {
            model: [
                { picture: "crown", text: Texts.get("SLOTS_LEVEL_MISSING"), value: Texts.amount(level.missing) },
                { picture: "chips", text: Texts.get("SLOTS_LEVEL_NEXT"), value: Texts.amount(level.nextBonus) },
                { picture: "gift", text: Texts.get("SLOTS_LEVEL_TIMER"), value: Texts.amount(level.timerBonus) },
                { picture: "chip-gold", text: Texts.get("SLOTS_LEVEL_LINE"), value: Texts.amount(level.mostOnLine) },
                { picture: "star", text: Texts.get("SLOTS_LEVEL_STARS"), value: "× " + Texts.amount(level.multiplier, level.multiplier % 1 ? 1 : 0) }
            ]
            BenefitLine {
                required property var modelData
                picture: modelData.picture
                text: modelData.text
                value: modelData.value
                width: 696
            }
        }
    }
}
