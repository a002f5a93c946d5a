import QtQuick
import shell

// Says that the portal is being asked, in the place of the form that has asked it.
Plate {
    id: note

    property bool shown

    width: content.width + 2 * Theme.edge
    height: 160
    surface: Surfaces.paper
    radius: Theme.panelRadius
    lip: Theme.panelLip
    visible: opacity > 0
    opacity: shown
    Behavior on opacity {
        NumberAnimation { duration: Theme.panelOut }
    }

    Row {
        id: content
        readonly property bool paper: true
        anchors.centerIn: parent
        anchors.verticalCenterOffset: -Theme.panelLip / 2
        spacing: Theme.tileGap
        Spinner {
            color: Theme.sky
            anchors.verticalCenter: parent.verticalCenter
        }
        Label {
            text: Texts.get("CONNECTING_WITH_SERVER")
            size: Theme.action
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
