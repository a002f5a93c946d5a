import QtQuick
import engine
import shell
import economy

// Chips to buy: a heap that grows with the pack, the amount, the price. With a bonus the base is struck through.
Item {
    id: pack

    required property int index
    required property var modelData
    property bool hasPrice: true
    property alias busy: button.busy
    readonly property bool stands: modelData.hue  // out among the others

    width: 314
    height: 612

    Shadow { drop: 12 }
    Plate {
        anchors.fill: parent
        radius: Theme.tileRadius
        lip: Theme.tileLip
        line: pack.stands ? 6 : 4
        surface: pack.stands ? Surfaces.hue(pack.modelData.hue) : Surfaces.tool
    }
    Picture {
        visible: pack.stands
        name: "rays"
        size: 302
        opacity: 0.5
        anchors.horizontalCenter: parent.horizontalCenter
        y: 26
    }
    Picture {
        visible: pack.stands
        name: "glow"
        size: 330
        opacity: 0.8
        anchors.horizontalCenter: parent.horizontalCenter
        y: 30
    }
    Picture {
        name: "pack-" + pack.modelData.heap
        width: 296
        height: 237
        anchors.horizontalCenter: parent.horizontalCenter
        y: 54
    }
    Label {
        visible: text
        text: pack.modelData.before
        size: 34
        width: parent.width
        y: 304
        horizontalAlignment: Text.AlignHCenter
        Rectangle {
            width: parent.contentWidth + 16
            height: 3
            color: pack.stands ? Theme.ink : Theme.dangerOnNight
            anchors.centerIn: parent
        }
    }
    Label {
        text: pack.modelData.chips
        size: 54
        raised: true
        color: pack.stands ? Theme.cream : Theme.chips
        x: 16
        y: 342
        width: parent.width - 2 * x
        horizontalAlignment: Text.AlignHCenter
    }
    Flat {
        visible: more.text
        width: more.implicitWidth + 40
        height: 54
        color: Theme.night
        line: 3
        borderColor: Theme.gold
        anchors.horizontalCenter: parent.horizontalCenter
        y: 418
        Label {
            id: more
            text: pack.modelData.more
            size: 34
            color: Theme.chips
            anchors.centerIn: parent
        }
    }
    Loader {  // a light that passes over it now and then
        active: pack.stands
        x: 12
        y: 12
        width: pack.width - 2 * x
        height: pack.height - 2 * y - Theme.tileLip
        sourceComponent: Item {
            clip: true
            Picture {
                name: "beam"
                width: 110
                height: 900
                fillMode: Image.Stretch
                visible: shine.phase < 0.3
                opacity: 0.32
                rotation: 20
                x: -300 + 900 * shine.phase / 0.3
                anchors.verticalCenter: parent.verticalCenter
            }
            Sway {
                id: shine
                duration: 4200 + 700 * (pack.index % 3)
            }
        }
    }
    PriceButton {
        id: button
        objectName: "BTN_Pack" + pack.index
        visible: pack.hasPrice
        price: pack.modelData.price
        x: 24
        y: 494
        width: parent.width - 2 * x
        height: 96
    }
    Picture {
        visible: pack.modelData.ribbon
        name: pack.modelData.hue === "amber" ? "sash-red" : "sash-gold"
        width: parent.width + 36
        height: 76
        x: -18
        y: -22
        fillMode: Image.Stretch
        Label {
            text: pack.modelData.ribbon
            size: 34
            raised: true
            color: Theme.cream
            x: 40
            width: parent.width - 80
            height: 64
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
}
