import QtQuick
import shell
import tables

// A game's settings and sound in the upper right corner, and between them what else it has there.
Item {
    id: corner

    required property GameController controller
    property bool hasSound: true    // a button for it
    property bool soundBelow: true  // the sound's button: below the gear, or left of the others
    property bool hasGear: true     // else its place stays free
    property real margin: Fit.right + 28  // from the right
    default property alias more: others.data

    visible: !controller.hasWholeBar || y > 126  // the sound stays, if it isn't below the portal's bar
    anchors.right: parent.right
    anchors.rightMargin: margin
    y: 24
    width: row.width
    height: row.height

    Row {
        id: row
        visible: !corner.controller.hasWholeBar
        spacing: 18
        Row {
            id: others
            spacing: 18
        }
        IconButton {
            id: gear
            objectName: "BTN_Settings"
            icon: "gear"
            opacity: corner.hasGear ? 1 : 0
            enabled: corner.hasGear
        }
    }
    IconButton {
        objectName: "BTN_Sound"
        visible: corner.hasSound
        icon: corner.controller.hasSound ? "speaker-high" : "speaker-slash"
        x: corner.soundBelow ? row.width - width : -width - row.spacing
        y: corner.soundBelow ? gear.height + 14 : 0
    }
}
