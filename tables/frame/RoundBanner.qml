import QtQuick
import shell

// Celebrates a rare end of a round: it grows for half a second among fireworks, the table darkens, and it stays for one
// and a half.
Item {
    id: banner

    property string text
    property bool shown

    anchors.fill: parent
    visible: show.running

    onShownChanged: {
        if (shown)
            show.restart();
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
        PauseAnimation { duration: 1500 }
    }
}
