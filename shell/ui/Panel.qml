import QtQuick
import shell

// Paper asks for an answer; night (paper: false) shows and groups. What is put into it lies below
// its title. Height for a given content: content + chrome.
Item {
    id: panel

    property bool paper: true
    property string title
    property bool closable: false  // adds BTN_Close at the corner
    default property alias content: body.data
    signal closed

    function close() {
        cross.clicked();
    }

    readonly property int headHeight: title ? 120 : 0
    readonly property int chrome: headHeight + Theme.panelLip

    Shadow {
        drop: 18
        opacity: 0.7
    }
    Plate {
        anchors.fill: parent
        surface: panel.paper ? Surfaces.paper : Surfaces.night
        radius: Theme.panelRadius
        lip: Theme.panelLip
        line: panel.paper ? 0 : 4
    }
    Item {
        readonly property bool paper: false
        visible: panel.title
        width: parent.width
        height: panel.headHeight
        clip: true  // cuts the lower half off a plate that is round on all sides
        Plate {
            width: parent.width
            height: 2 * parent.height
            surface: Surfaces.heading
            radius: Theme.panelRadius
            line: 4
        }
        Title {
            text: panel.title
            x: panel.closable ? Theme.control : Theme.edge
            width: parent.width - 2 * x
            height: parent.height - goldLine.height
            verticalAlignment: Text.AlignVCenter
        }
        Rectangle {
            id: goldLine
            width: parent.width
            height: 6
            anchors.bottom: parent.bottom
            color: Theme.gold
        }
    }
    Item {
        id: body
        y: panel.headHeight
        width: parent.width
        height: parent.height - panel.chrome
    }
    CloseButton {
        id: cross
        visible: panel.closable
        anchors.horizontalCenter: parent.right
        anchors.horizontalCenterOffset: -22
        anchors.verticalCenter: parent.top
        anchors.verticalCenterOffset: 22
        onClicked: panel.closed()
    }
}
