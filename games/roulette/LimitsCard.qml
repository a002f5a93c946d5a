import QtQuick
import shell
import roulette

// How much may lie on one place, and in all. A tap anywhere closes it.
Curtain {
    id: curtain

    required property RouletteTableController controller

    open: controller.hasLimits
    onBack: beside.press()

    Pressable {
        id: beside
        objectName: "BTN_CloseLimits"
        anchors.fill: parent
    }
    Panel {
        title: Texts.get("ROUL_LIMITS")
        width: 820
        height: chrome + 230
        anchors.centerIn: parent
        Repeater {
            model: [["ROUL_LIMIT_SPOT", curtain.controller.mostOnSpot], ["ROUL_LIMIT_ALL", curtain.controller.mostInAll]]
            Item {
                required property var modelData
                required property int index
                x: 50
                y: 40 + index * 80
                width: 720
                height: 60
                Label {
                    text: Texts.get(parent.modelData[0])
                    size: 36
                    strong: false
                    width: 460
                }
                Label {
                    text: Texts.amount(parent.modelData[1])
                    size: 42
                    anchors.right: parent.right
                }
            }
        }
    }
}
