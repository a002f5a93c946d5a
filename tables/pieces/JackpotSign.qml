import QtQuick
import shell
import tables

// What is in a pot, and who had the last one. Whoever has just won it covers that for a moment.
Flat {
    id: plate

    property var pot: ({})  // as tables::Jackpot tells it
    property string title: Texts.get("MINIGAME_JACKPOT")
    property string notice  // takes its place while there is one

    width: 724
    height: 76
    radius: 30
    color: "#3A0F52"
    line: 4
    borderColor: "#F0B03C"
    clip: true
    Picture {
        id: cup
        name: "cup"
        size: 62
        x: 18
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        id: title
        text: plate.title
        size: 28
        color: Theme.mist
        x: 92
        width: Math.min(Math.ceil(implicitWidth), plate.width * 0.2)
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        property real shown: plate.pot.amount ?? 0
        text: Texts.amount(Math.round(shown))
        size: 46
        color: Theme.chips
        raised: true
        x: title.x + title.width + 16
        width: face.x - x - 16
        anchors.verticalCenter: parent.verticalCenter
        Behavior on shown { NumberAnimation { duration: 1000 } }
    }
    Face {
        id: face
        visible: name.text
        face: ({ id: plate.pot.winner ?? "", name: name.text, avatar: plate.pot.avatar ?? "" })
        size: 58
        x: plate.width * 0.65
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        id: name
        text: plate.pot.lastWinner ?? ""
        size: 30
        x: face.x + 68
        width: plate.width - x - 18
        anchors.verticalCenter: parent.verticalCenter
    }
    Flat {  // grows over all of it
        id: news
        readonly property string winner: plate.pot.news ?? ""
        readonly property string told: !winner ? plate.notice : plate.pot.isMine ? Texts.get("VAV_JACKPOT_MESSAGE") : Texts.get("MINIGAME_SOMEONE_WON_JACKPOT", winner)
        property string text  // also while it shrinks
        onToldChanged: {
            if (told)
                text = told;
        }
        anchors.fill: parent
        radius: 30
        color: Theme.gold
        line: 4
        borderColor: Theme.goldRim
        visible: scale > 0
        scale: told ? 1 : 0
        Behavior on scale {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutBack
            }
        }
        Label {
            text: news.text
            size: 38
            color: Theme.ink
            anchors.fill: parent
            anchors.leftMargin: 24
            anchors.rightMargin: 24
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }
}
