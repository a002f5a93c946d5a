import QtQuick
import engine
import shell
import tables
import roulette

Scene {
    SoloMenuController { id: controller }
    SoloScreen {
        controller: controller
        onBack: {
            if (controller.choosesLanguage)
                back.press();
            else
                home.press();
        }

        Backdrop { calm: 0.3 }
        Lights {}
        Item {
            width: 1920
            height: 1080
            anchors.centerIn: parent
            Picture {
                name: "roulette"
                size: 560
                x: 220
                y: 250
            }
            ChipBalance {
                text: Texts.amount(controller.chips)
                shop: false
                width: 460
                x: 1000
                y: 200
            }
            Column {
                visible: !controller.choosesLanguage
                x: 1000
                y: 330
                spacing: 26
                PrimaryButton {
                    objectName: "BTN_QuickPlay"
                    text: controller.say("QuickPlay")
                    width: 560
                }
                SecondaryButton {
                    objectName: "BTN_Language"
                    text: controller.say("Language")
                    icon: "globe-simple"
                    width: 560
                }
                SecondaryButton {
                    objectName: "BTN_Zoom"
                    text: controller.say("Zoom")
                    icon: controller.hasZoom ? "check-circle" : "circle"
                    width: 560
                }
                QuietButton {
                    objectName: "BTN_Reset"
                    text: controller.say("Reset")
                    width: 560
                }
            }
            Column {
                visible: controller.choosesLanguage
                x: 1000
                y: 330
                spacing: 26
                Repeater {
                    model: [["BTN_English", "English", "flag-en"], ["BTN_Spanish", "Español", "flag-es"]]
                    ChoiceButton {
                        required property var modelData
                        required property int index
                        objectName: modelData[0]
                        text: modelData[1]
                        picture: modelData[2]
                        trailingIcon: controller.language === index + 1 ? "check" : ""
                        width: 560
                        height: 110
                    }
                }
                QuietButton {
                    id: back
                    objectName: "BTN_Language"
                    visible: controller.choosesLanguage
                    text: controller.say("Back")
                    width: 560
                }
            }
        }
        HomeButton { id: home }
    }
}
