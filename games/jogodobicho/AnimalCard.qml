import QtQuick
import shell
import jogodobicho

// One of the 25 animals with its number. Chosen, it wears a gold frame; my chips lie on it. Held, it tells more.
Pressable {
    id: card

    required property int animal
    property bool isChosen: false
    property real stake: 0

    objectName: "ANIMAL_" + animal
    width: 188
    height: 164
    isOnce: true
    scale: down ? 0.96 : 1

    Plate {
        anchors.fill: parent
        radius: 26
        lip: 7
        line: card.isChosen ? 6 : 3
        surface: Surface {
            light: card.isChosen ? "#FFF0B0" : "#FFFDF8"
            dark: card.isChosen ? "#FFCF5C" : "#F8E9CC"
            rim: card.isChosen ? Theme.gold : "#FFFFFF"
            edge: card.isChosen ? Theme.goldEdge : "#B99663"
        }
    }
    AnimalPicture {
        animal: card.animal
        size: 100
        x: (parent.width - width) / 2 + 24
        y: 10
    }
    Label {
        text: card.animal
        size: 44
        color: "#B4203A"
        x: 14
        y: 6
    }
    Label {
        text: Texts.get("BICHO_ANIMAL_" + card.animal)
        size: 28
        color: Theme.ink
        x: 10
        width: parent.width - 20
        y: 116
        horizontalAlignment: Text.AlignHCenter
    }
    Picture {
        visible: card.stake > 0
        name: "blank-red"
        size: 68
        x: parent.width - 56
        y: 62
        Label {
            text: Texts.shortAmount(card.stake)
            size: 25
            raised: true
            color: Theme.cream
            width: 50
            horizontalAlignment: Text.AlignHCenter
            anchors.centerIn: parent
        }
    }
    LongPressButtonController {
        objectName: "HOLD_" + card.animal
        seconds: 2
    }
    FocusRing {
        control: card
        radius: 34
    }
}
