import QtQuick
import shell

// A scroll that unrolls over a hand or a reel when it gets a text: what it is, and below what it brings.
Picture {
    id: scroll

    property string hue: "gold"  // one of the game colours
    property string text
    property string prize
    property bool drops: false  // it falls into its place, and blinks

    visible: text
    name: "scroll-" + hue
    width: 400
    height: width * 0.278
    transform: [
        Scale {
            id: rolled
            origin.x: scroll.width / 2
        },
        Translate { id: fallen }
    ]
    SequentialAnimation {
        id: falls
        NumberAnimation {
            target: fallen
            property: "y"
            from: -scroll.height
            to: 0
            duration: 300
            easing.type: Easing.OutQuart
        }
        SequentialAnimation {
            loops: 2
            NumberAnimation {
                target: scroll
                property: "opacity"
                to: 0.4
                duration: 100
            }
            NumberAnimation {
                target: scroll
                property: "opacity"
                to: 1
                duration: 100
            }
        }
    }
    NumberAnimation {
        id: unrolls
        target: rolled
        property: "xScale"
        from: 0
        to: 1
        duration: 300
        easing.type: Easing.OutBack
    }
    onVisibleChanged: {
        if (visible)
            drops ? falls.restart() : unrolls.restart();
    }

    Label {
        text: scroll.text
        size: scroll.width * 0.1
        color: scroll.hue === "gold" ? Theme.ink : Theme.cream
        raised: scroll.hue !== "gold"
        width: scroll.width * 0.7
        height: scroll.height * 0.78
        x: scroll.width * 0.15
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Flat {
        visible: scroll.prize
        width: sum.implicitWidth + height * 0.9
        height: scroll.width * 0.145
        x: (scroll.width - width) / 2
        y: scroll.height * 0.66
        color: Theme.night
        line: 4
        borderColor: Theme.gold
        Label {
            id: sum
            text: scroll.prize
            size: scroll.width * 0.1
            color: Theme.chips
            anchors.centerIn: parent
        }
    }
}
