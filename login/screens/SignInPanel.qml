import QtQuick
import QtQuick.Window
import engine
import shell

// The paper of a sign-in screen, at its place beside the town; each screen's takes the place of the last one's. Where
// such a screen opens over others instead (isBeside: false), it lies in the middle of the darkened window.
KeyFence {
    id: place

    required property bool shown
    property string title
    property bool isBeside: true
    property bool closable: true    // by the cross, and by a tap beside it unless it holds words
    property bool touchable: true
    property int panelWidth: 760
    property int leastHeight: 0
    default property alias body: column.data

    readonly property int margin: 56
    readonly property int edge: 100  // from the window's right
    readonly property real fullScale: Fit.isTablet ? 1.15 : 1

    // Where the paper lies, and how far it gives way to a keyboard on the screen for the field that is being written in.
    property real keyboardHeight: Fit.keyboardHeight
    readonly property real middle: height / 2 + (isBeside ? 10 : 0)
    readonly property real lift: {
        const written = Window.activeFocusItem;
        if (!keyboardHeight || !written)
            return 0;
        const below = written.mapToItem(panel, 0, written.height).y - panel.height / 2;
        return Math.max(0, middle + below * fullScale + Theme.edge - (height - keyboardHeight));
    }

    anchors.fill: parent
    closed: shown && (closable || !isBeside)
    onBack: {
        if (closable && touchable && !isWritten)
            panel.close();
    }
    states: State {
        name: "shown"
        when: place.shown
        PropertyChanges {
            paper.opacity: 1
            paper.grown: 1
            shade.opacity: place.isBeside ? 0 : Theme.popupShade
        }
    }
    transitions: [
        Transition {
            to: "shown"
            NumberAnimation {
                properties: "opacity"
                duration: Theme.panelOut
            }
            NumberAnimation {
                property: "grown"
                duration: Theme.panelIn
                easing.type: Easing.OutBack
            }
        },
        Transition {
            NumberAnimation {
                properties: "opacity,grown"
                duration: Theme.panelOut
                easing.type: Easing.InCubic
            }
        }
    ]

    Rectangle {
        id: shade
        anchors.fill: parent
        color: Theme.dark
        opacity: 0
    }
    Control {
        id: beside
        objectName: "BTN_ClosePopup"
        anchors.fill: parent
        visible: place.shown && place.closable
        MouseArea {
            anchors.fill: parent
            onClicked: {
                if (!place.isWritten)
                    beside.press();
            }
        }
    }
    Item {
        id: paper
        property real grown: 0.85
        anchors.fill: parent
        visible: opacity > 0
        enabled: place.shown
        opacity: 0
        onVisibleChanged: if (visible) place.write()

        Panel {
            id: panel
            title: place.title
            closable: place.closable
            width: place.panelWidth
            height: Math.max(place.leastHeight, column.implicitHeight + 2 * place.margin + chrome)
            x: place.isBeside ? place.width - place.edge - width * (1 + place.fullScale) / 2 : (place.width - width) / 2
            y: place.middle - height / 2 - place.lift
            scale: paper.grown * place.fullScale

            Behavior on height {
                enabled: place.shown
                NumberAnimation {
                    duration: Theme.slide
                    easing.type: Easing.OutCubic
                }
            }

            MouseArea { anchors.fill: parent }  // a tap on the paper is not one beside it
            Column {
                id: column
                anchors.centerIn: parent
                width: parent.width - 2 * place.margin
                spacing: Theme.gap
            }
        }
    }
    Hold { visible: place.shown && !place.touchable }  // while an answer is on its way
}
