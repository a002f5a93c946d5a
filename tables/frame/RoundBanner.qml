import QtQuick
import shell

// Celebrates a rare end of a round: it grows for half a second among fireworks, the table darkens, and it stays for one
// and a half. With a sum, which is counted below it, it goes as soon as it is no longer `shown`.
Item {
    id: banner

    property string text
    property bool shown
    property real sum: 0
    property int stays: 1500
    property bool grand: false  // rays behind it

    anchors.fill: parent
    visible: show.running

    onShownChanged: {
        if (shown)
            show.restart();
        else if (sum > 0)
            show.stop();
    }

    Rectangle {
        id: veil
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.55
    }
    Repeater {
        model: [Qt.point(0.2, 0.3), Qt.point(0.82, 0.24), Qt.point(0.5, 0.16), Qt.point(0.14, 0.62), Qt.point(0.86, 0.66)]
        UiParticles {
            id: rocket
            required property point modelData
            required property int index
            x: banner.width * modelData.x
            y: banner.height * modelData.y
            width: 1
            height: 1
            pictures: ["sparkle"]
            colors: [[Theme.gold, Theme.cream], [Theme.danger, Theme.cream], [Theme.sky, Theme.cream], [Theme.success, Theme.cream], [Theme.gold, Theme.danger]][index]
            size: 52
            life: 0.9
            speed: 620
            spread: 180
            gravity: 420
            SequentialAnimation {
                running: show.running
                PauseAnimation { duration: 200 + 260 * rocket.index }
                ScriptAction { script: rocket.burst(36) }
            }
        }
    }
    Picture {
        visible: banner.grand
        name: "sunburst"
        size: 1200
        scale: ribbon.scale
        anchors.centerIn: parent
    }
    Picture {
        id: ribbon
        name: "banner-gold"
        width: 1060
        height: 240
        anchors.centerIn: parent
        Label {
            text: banner.text
            size: 104
            raised: true
            color: Theme.cream
            width: parent.width
            height: 208
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
    Flat {
        visible: chips.visible
        width: Math.max(460, chips.implicitWidth + 90)
        height: 150
        color: Theme.hollow
        line: 6
        borderColor: Theme.gold
        anchors.centerIn: chips
    }
    Label {
        id: chips
        property real counted: 0
        visible: banner.sum > 0
        text: Texts.amount(Math.round(counted))
        size: 120
        color: Theme.chips
        raised: true
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: ribbon.bottom
        anchors.topMargin: 14
        NumberAnimation on counted {
            running: show.running && banner.sum > 0
            from: 0
            to: banner.sum
            duration: 2000
        }
    }
    SequentialAnimation {
        id: show
        PropertyAction { target: veil; property: "visible"; value: false }
        NumberAnimation {
            target: ribbon
            property: "scale"
            from: 0
            to: 1
            duration: 500
            easing.type: Easing.OutBack
        }
        PropertyAction { target: veil; property: "visible"; value: true }
        PauseAnimation { duration: banner.stays }
    }
}
