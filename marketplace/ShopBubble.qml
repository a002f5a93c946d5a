import QtQuick
import shell

// Points at a tile or at the skin button: with colours to choose from, or with the name of what is held. `tailX` is over
// the middle of what it points at.
Item {
    id: bubble

    property var colours: []
    property int chosen: -1
    property string name
    property bool below: false  // the thing that it points at
    property real tailX: width / 2
    signal selected(int index)

    readonly property int rows: Math.ceil(colours.length / 6)
    readonly property int columns: Math.ceil(colours.length / Math.max(1, rows))  // rows of the same length

    width: name ? Math.max(240, label.implicitWidth + 80) : columns * 92 + 44
    height: name ? 92 : rows * 92 + 44

    NumberAnimation on scale {
        from: 0.6
        to: 1
        duration: Theme.panelIn
        easing.type: Easing.OutBack
    }
    transformOrigin: below ? Item.Top : Item.Bottom

    MouseArea { anchors.fill: parent }
    Shadow { drop: 14; opacity: 0.8 }
    Picture {
        name: "bubble-tail-down"
        width: 60
        height: 46
        rotation: bubble.below ? 180 : 0
        x: bubble.tailX - width / 2
        y: bubble.below ? -36 : parent.height - 10
    }
    Plate {
        anchors.fill: parent
        surface: Surfaces.paper
        radius: bubble.name ? height / 2 : Theme.panelRadius
    }
    Label {
        id: label
        visible: text
        text: bubble.name
        size: 40
        color: Theme.ink
        anchors.centerIn: parent
    }
    Grid {
        x: 22
        y: 22
        columns: bubble.columns
        Repeater {
            model: bubble.colours
            Touchable {
                id: colour

                required property int index
                required property color modelData

                objectName: "BTN_Colour_" + index
                width: 92
                height: 92
                onClicked: bubble.selected(index)

                Flat {  // the ring of the one that I wear
                    visible: colour.index === bubble.chosen
                    anchors.fill: parent
                    anchors.margins: 2
                    color: "white"
                    line: 6
                    borderColor: Theme.gold
                }
                Plate {
                    width: 68
                    height: 68
                    anchors.centerIn: parent
                    radius: 34
                    line: 3
                    scale: colour.down ? 0.9 : 1
                    surface: Surface {
                        light: Qt.lighter(colour.modelData, 1.1)
                        dark: Qt.darker(colour.modelData, 1.12)
                        rim: Qt.darker(colour.modelData, 1.25)
                    }
                }
                Icon {
                    visible: colour.index === bubble.chosen
                    name: "check"
                    line: true
                    size: 40
                    color: colour.modelData.hslLightness > 0.75 ? Theme.ink : "white"
                    anchors.centerIn: parent
                }
                FocusRing {
                    control: colour
                    radius: height / 2
                }
            }
        }
    }
}
