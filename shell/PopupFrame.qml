import QtQuick
import engine
import shell

// A panel in the middle of the darkened screen, as high as what is put into it, one below the other.
Showeable {
    id: frame

    property string title
    property bool closable: false      // a cross at its corner closes it: BTN_Close
    property bool closedBeside: false  // so does a tap beside it, by this name
    property string besideName: "BTN_ClosePopup"
    property int panelWidth: 980
    property int leastHeight: 560
    default property alias body: column.data

    readonly property int margin: 52
    property int gap: Theme.edge
    readonly property real bodyHeight: height - 2 * (Theme.inside + margin) - panel.chrome  // there is no more room

    onBack: {
        if (closable && isWritten)
            return;
        if (closable)
            panel.close();
        else if (closedBeside)
            beside.press();
    }

    Control {
        id: beside
        objectName: frame.besideName
        anchors.fill: parent
        visible: frame.closedBeside
        MouseArea {
            anchors.fill: parent
            onClicked: {
                if (!frame.isWritten)
                    beside.press();
            }
        }
    }
    MouseArea { anchors.fill: panel }  // a tap on the panel is not one beside it
    Panel {
        id: panel
        title: frame.title
        closable: frame.closable
        width: frame.panelWidth
        height: Math.max(frame.leastHeight, column.implicitHeight + 2 * frame.margin + chrome)
        anchors.centerIn: parent

        Column {
            id: column
            anchors.centerIn: parent
            width: parent.width - 2 * frame.margin
            spacing: frame.gap
        }
    }
}
