import QtQuick
import engine
import shell
import jogodobicho

// What a bet can be on: animals at first, numbers at the back. A tap beside it closes it.
Control {
    id: menu

    required property BichoController controller
    readonly property bool wantsNumbers: controller.hasNumberMenu
    property bool hasNumbers: false  // as soon as the other buttons have slid out

    objectName: "MODES"
    visible: controller.hasMenu
    anchors.fill: parent
    onWantsNumbersChanged: sliding.restart()

    SequentialAnimation {
        id: sliding
        NumberAnimation {
            target: strip
            property: "x"
            to: -strip.width
            duration: 250
            easing.type: Easing.OutExpo
        }
        ScriptAction { script: menu.hasNumbers = menu.wantsNumbers }
        NumberAnimation {
            target: strip
            property: "x"
            to: 0
            duration: 250
            easing.type: Easing.OutExpo
        }
    }
    CloseArea {
        objectName: "BTN_CloseMenu"
        anchors.fill: parent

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
                x: 8
                width: parent.width - 16
                height: 22 + 5 * 104
                clip: true
                Item {
                    id: strip
                    width: parent.width
                    Repeater {
                        model: menu.hasNumbers ? 3 : 5
                        QuietButton {
                            required property int index
                            readonly property int mode: index + (menu.hasNumbers ? 5 : 0)
                            objectName: "MODE_" + mode
                            text: Texts.get(menu.controller.modes[mode])
                            enabled: menu.controller.mode !== mode
                            x: 16
                            y: 22 + index * 104
                            width: parent.width - 32
                            height: 90
                            onClicked: menu.select(mode)
                        }
                    }
                }
            }
            SecondaryButton {
                objectName: "BTN_Numbers"
                text: Texts.get(menu.wantsNumbers ? "BICHO_ANIMALS" : "BICHO_NUMBERS")
                icon: "swap"
                x: 24
                y: parent.height - 116
                width: parent.width - 48
                height: 90
            }
        }
    }
}
