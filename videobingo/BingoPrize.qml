import QtQuick
import shell

// A full card, the greatest moment: the deejay, paper from above, and what it brings, over the whole screen. The sum
// counts for half a second; all of it fades in one.
Item {
    id: prize

    property real chips: 0
    property real shown: 0

    anchors.fill: parent
    visible: opacity > 0
    opacity: chips > 0 ? 1 : 0
    Behavior on opacity {
        enabled: targetValue === 0
        NumberAnimation { duration: 1000 }
    }
    onChipsChanged: {
        if (chips === 0)
            return;
        counts.to = chips;
        counts.restart();
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.dark
        opacity: 0.7
    }
    Picture {
        name: "sunburst"
        size: 1300
        anchors.centerIn: parent
        opacity: 0.8
    }
    Column {
        anchors.centerIn: parent
        spacing: 4
        Picture {
            name: "deejay"
            width: 440
            height: 400
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Title {
            text: Texts.get("VIDEOBINGO_BINGO")
            size: 220
            width: 1400
        }
        Flat {
            width: Math.max(760, sum.implicitWidth + 120)
            height: 220
            color: Theme.night
            line: 10
            borderColor: Theme.gold
            anchors.horizontalCenter: parent.horizontalCenter
            Label {
                id: sum
                text: Texts.amount(Math.round(prize.shown))
                size: 160
                color: Theme.chips
                raised: true
                anchors.centerIn: parent
            }
        }
    }
    Confetti { rains: prize.chips > 0 }
    NumberAnimation {
        id: counts
        target: prize
        property: "shown"
        from: 0
        duration: 500
    }
}
