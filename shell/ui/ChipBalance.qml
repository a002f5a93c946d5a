import QtQuick
import shell

// The player's chips. With `shop` it has a plus, and a press leads to where chips are sold.
Pressable {
    id: balance

    property string text
    property bool shop: true

    implicitWidth: 380
    implicitHeight: 84
    enabled: shop

    Flat {
        anchors.fill: parent
        line: Theme.rim
    }
    Picture {
        name: "chip-gold"
        size: 92
        x: -10
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        text: balance.text
        size: 42
        color: Theme.chips
        anchors.left: parent.left
        anchors.leftMargin: 88
        anchors.right: parent.right
        anchors.rightMargin: balance.shop ? 84 : 28
        anchors.verticalCenter: parent.verticalCenter
        horizontalAlignment: Text.AlignHCenter
    }
    Plate {
        visible: balance.shop
        width: 72
        height: width
        surface: Surfaces.buy
        radius: height / 2
        line: Theme.rim
        scale: balance.down ? 0.92 : 1
        anchors.right: parent.right
        anchors.rightMargin: 6
        anchors.verticalCenter: parent.verticalCenter
        Icon {
            name: "plus"
            line: true
            size: 42
            anchors.centerIn: parent
        }
    }
    FocusRing {
        control: balance
        radius: height / 2
    }
}
