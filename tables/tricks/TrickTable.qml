import QtQuick
import engine
import shell
import tables

// The middle of a trick game's table: the trick in a cross with what its cards count, the one before in a tray, and my
// hand. A tap on the cloth plays the chosen card.
Item {
    id: table

    property TrickCards cards
    property bool twoPlay: false
    property bool showsLast: true  // the trick before
    default property alias content: below.data

    width: 1920
    height: 1080

    Control {
        objectName: "BTN_Cloth"
        x: 300
        y: 262
        width: 1320
        height: 478
        MouseArea {
            anchors.fill: parent
            enabled: table.cards.mayPlay
            onClicked: parent.press()
        }
    }
    Flat {  // here goes my card
        width: 148
        height: 210
        x: 960 - width / 2
        y: (table.twoPlay ? 582 : 620) - height / 2
        radius: 14
        color: Qt.alpha(Theme.dark, 0.14)
        line: table.cards.isAsked ? 4 : 3
        borderColor: table.cards.isAsked ? Theme.gold : Qt.alpha(Theme.cream, 0.3)
    }
    CardTray {
        title: Texts.get("PREVIOUS_GENERIC")
        cards: table.showsLast ? table.cards.last : []
        x: 290
        y: 340
    }
    Item {
        id: below
        anchors.fill: parent
    }
    PieceLayer { pieces: table.cards.pieces }
    Repeater {
        model: table.cards.worths.length
        Flat {
            id: badge
            required property int index
            readonly property var of: table.cards.worths[index] ?? {}
            width: points.implicitWidth + 28
            height: 44
            color: Theme.night
            line: 3
            borderColor: Theme.gold
            x: (of.x ?? 0) - width / 2
            y: (of.y ?? 0) - 30
            opacity: 0
            onOfChanged: {  // once the card lies there
                if (of.worth && opacity === 0)
                    appearing.restart();
            }
            Component.onCompleted: appearing.restart()
            SequentialAnimation {
                id: appearing
                PauseAnimation { duration: 320 }
                NumberAnimation {
                    target: badge
                    property: "opacity"
                    to: 1
                    duration: 120
                }
            }
            Label {
                id: points
                text: badge.of.worth ? Texts.get("TRICKS_POINTS", badge.of.worth) : ""
                size: 28
                color: Theme.chips
                anchors.centerIn: parent
            }
        }
    }
}
