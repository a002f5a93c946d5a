import QtQuick
import engine
import shell
import jogodobicho

// What a bet can be on: animals at first, numbers at the back. A tap beside it closes it.
Control {
    id: menu

    required property BichoController controller
    readonly property bool hasNumbers: controller.hasNumberMenu

    objectName: "MODES"
    visible: controller.hasMenu
    anchors.fill: parent

    Pressable {
        objectName: "BTN_CloseMenu"
        anchors.fill: parent
    }
    Plate {
        x: 1382 + (parent.width - 1920) / 2  // below the button, which lies in the middle part of the window
        y: 292 + (parent.height - 1080) / 2
        width: 512
        height: 5 * 104 + 140
        radius: 38
        lip: 8
        line: 4
        surface: Surfaces.night
        Item {
            id: strip
            width: parent.width
            height: parent.height
            Repeater {
                model: menu.hasNumbers ? 3 : 5
                QuietButton {
                    required property int index
                    readonly property int mode: index + (menu.hasNumbers ? 5 : 0)
                    objectName: "MODE_" + mode
                    text: Texts.get(menu.controller.modes[mode])
                    enabled: menu.controller.mode !== mode
                    x: 24
                    y: 22 + index * 104
                    width: parent.width - 48
                    height: 90
                    onClicked: menu.select(mode)
                }
            }
        }
        SecondaryButton {
            objectName: "BTN_Numbers"
            text: Texts.get(menu.hasNumbers ? "BICHO_ANIMALS" : "BICHO_NUMBERS")
            icon: "swap"
            x: 24
            y: parent.height - 116
            width: parent.width - 48
            height: 90
        }
    }
}
