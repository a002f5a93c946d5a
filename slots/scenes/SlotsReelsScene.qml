import QtQuick
import engine
import shell
import tables
import slots

// For testers, in English.
Scene {
    SlotsReelsController { id: reels }
    PopupFrame {
        controller: reels
        title: "Generic reels"
        closable: true
        panelWidth: 1120

        Row {
            spacing: 16
            anchors.horizontalCenter: parent.horizontalCenter
            Repeater {
                model: reels.figures.length
                ReelWindow {
                    required property int index
                    figures: ["cherry", "lemon", "clover", "bell", "star", "gem", "seven"].map(name => "fruit-" + name)
                    figure: reels.figures[index]
                    turning: reels.turning[index]
                }
            }
        }
        PrimaryButton {
            objectName: "BTN_MiniSpin"
            text: "Spin"
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
