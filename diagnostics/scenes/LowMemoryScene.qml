import QtQuick
import engine
import shell
import portal
import diagnostics

// Hides nothing that the player plays with, and stays until it is read.
Scene {
    level: Levels.toast

    LowMemoryWarning { id: warning }
    Panel {
        width: 1180
        height: row.height + 2 * Theme.edge + chrome
        anchors.horizontalCenter: parent.horizontalCenter
        y: warning.isShown ? Theme.gap : -height - Theme.edge
        Behavior on y {
            NumberAnimation {
                duration: 1000 * warning.seconds
                easing.type: Easing.OutCubic
            }
        }
        MouseArea { anchors.fill: parent }
        Row {
            id: row
            spacing: Theme.edge
            anchors.centerIn: parent
            Label {
                text: Texts.get("LOW_MEMORY_WARNING")
                strong: false
                width: 790
                wrapMode: Text.WordWrap
                anchors.verticalCenter: parent.verticalCenter
            }
            PrimaryButton {
                objectName: "BTN_LowMemoryOk"
                text: Texts.get("OK")
                width: 220
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}
