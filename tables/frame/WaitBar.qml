import QtQuick
import shell
import tables

// The line is back soon: one bar and one line of text over the dimmed table, under a lamp that is not out yet.
Item {
    id: wait

    anchors.fill: parent
    visible: line.isShown

    ReconnectPopupController { id: line }
    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: Theme.popupShade
        MouseArea { anchors.fill: parent }
    }
    Item {
        width: 1920
        height: 1080
        anchors.centerIn: parent
        Picture {
            name: "glow"
            size: 760
            x: 580
            y: 12
        }
        Plate {
            x: 500
            y: 536
            width: 920
            height: 244
            radius: Theme.panelRadius
            lip: Theme.panelLip
            line: 4
            surface: Surfaces.night
        }
        Picture {
            name: "bulb"
            width: 190
            height: 489
            x: 865
            y: -10
        }
        Label {
            text: line.text ? Texts.get(line.text, line.first, line.second) : ""
            size: 46
            raised: true
            x: 540
            y: 574
            width: 840
            horizontalAlignment: Text.AlignHCenter
        }
        Flat {
            x: 560
            y: 672
            width: 800
            height: 56
            color: Theme.hollow
            line: 4
            Plate {
                x: 9
                y: 9
                width: Math.max(height, (parent.width - 18) * line.value)
                height: 38
                radius: 19
                surface: Surfaces.primary
            }
        }
    }
}
