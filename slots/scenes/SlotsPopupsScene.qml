import QtQuick
import engine
import shell
import portal
import slots

// For testers, in English.
Scene {
    SlotsPopupsController { id: popups }
    WideFrame {
        controller: popups
        title: "Slots popups"
        besideName: "BTN_Close"
        panelWidth: 1500
        panelHeight: 980

        Grid {
            columns: 3
            spacing: Theme.gap
            anchors.centerIn: parent
            Repeater {
                model: popups.names
                SecondaryButton {
                    required property int index
                    required property string modelData
                    objectName: "BTN_Popup"
                    text: modelData
                    width: 440
                    onClicked: select(index)
                }
            }
        }
    }
}
