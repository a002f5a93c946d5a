import QtQuick
import shell
import tables

// A way to play. Front: seating, bet and Play. Back: what else can be chosen. A corner button turns it over.
Item {
    id: card

    required property var seating  // name, seats, hasTeams, isVip, isOffered, lowest, free, options
    required property int number
    property bool turned: false
    property bool busy: false
    property bool seen: true  // no table lies over the lobby any more

    readonly property bool hasBack: seating.options.length > 1
    readonly property int betNumber: seating.options.findIndex(option => option.id === "bet")
    readonly property var bet: seating.options[betNumber]
    readonly property Surface surface: Surfaces.hue(seating.isVip ? "amber" : ["blue", "violet", "teal"][number % 3])
    property bool showsBack: false  // changes when the card stands on its edge

    width: 500
    height: 776
    transform: Rotation {
        id: flip
        origin.x: card.width / 2
        axis { x: 0; y: 1; z: 0 }
    }
    onTurnedChanged: turning.restart()

    SequentialAnimation {
        id: turning
        NumberAnimation {
            target: flip
            property: "angle"
            from: 0
            to: 90
            duration: 165
            easing.type: Easing.InQuad
        }
        ScriptAction { script: card.showsBack = card.turned }
        NumberAnimation {
            target: flip
            property: "angle"
            from: -90
            to: 0
            duration: 165
            easing.type: Easing.OutQuad
        }
    }

    MouseArea {  // a touch here is none beside the turned card
        anchors.fill: parent
        enabled: card.turned
    }
    Shadow { drop: 14 }
    Plate {
        anchors.fill: parent
        surface: card.surface
        radius: 44
        lip: 12
        line: 5
    }
    Item {
        anchors.fill: parent
        anchors.margins: 6
        clip: true
        Picture {
            name: "rays"
            size: 620
            opacity: 0.3
            x: (parent.width - width) / 2
            y: card.showsBack ? 40 : -60
        }
    }
    Label {
        text: Texts.get("SEATING_" + card.seating.name.toUpperCase())
        size: 60
        raised: true
        color: Theme.cream
        x: 28
        y: 18
        width: parent.width - 150
        height: 84
        fontSizeMode: Text.Fit
        minimumPixelSize: 36
        verticalAlignment: Text.AlignVCenter
    }
    IconButton {
        objectName: "BTN_Turn"
        visible: card.hasBack
        enabled: !turning.running && !card.busy
        icon: card.showsBack ? "arrow-u-up-left" : "sliders-horizontal"
        x: parent.width - width - 18
        y: 18
        onClicked: select(card.number)
    }
    Item {
        visible: !card.showsBack
        anchors.fill: parent
        SeatingPicture {
            seats: card.seating.seats
            hasTeams: card.seating.hasTeams
            anchors.horizontalCenter: parent.horizontalCenter
            y: 144
        }
        Label {  // what was chosen on the back
            text: card.seating.options.filter((option, i) => i !== card.betNumber && option.counts).map(option => OptionText.chosen(option)).filter(Boolean).join(" · ")
            size: 32
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 22
            color: Theme.cream
            x: 28
            y: 420
            width: parent.width - 2 * x
            horizontalAlignment: Text.AlignHCenter
        }
        Stepper {
            visible: card.betNumber >= 0
            text: card.bet ? Texts.amount(Number(card.bet.value)) : ""
            picture: card.seating.isVip ? "chip-violet" : "chip-gold"
            number: card.number * 10 + card.betNumber
            isFirst: card.bet?.isFirst ?? true
            isLast: card.bet?.isLast ?? true
            anchors.horizontalCenter: parent.horizontalCenter
            y: 468
        }
        Label {  // a search may find a cheaper table than the number above says
            visible: card.seating.lowest < Number(card.bet?.value ?? 0)
            text: Texts.get("BET_TABLES", Texts.amount(Number(card.bet?.value ?? 0)))
            size: 28
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 22
            color: Theme.cream
            width: parent.width
            y: 580
            horizontalAlignment: Text.AlignHCenter
        }
        GameButton {
            objectName: "BTN_Play"
            rank: card.seating.isOffered ? "primary" : "secondary"
            text: Texts.get("PLAY")
            size: 46
            x: 28
            y: 638
            width: parent.width - 2 * x - (free.visible ? free.width + 16 : 0)
            height: 108
            enabled: !card.busy
            onClicked: select(card.number)
            Aiming { isSeen: card.seen }
        }
        GameButton {
            id: free
            objectName: "BTN_PlayFree"
            visible: card.seating.free > 0
            rank: "quiet"
            icon: "film-slate"
            text: Texts.get("PLAY_FREE") + " " + Texts.amount(card.seating.free)
            size: 30
            x: parent.width - width - 28
            y: 638
            width: 212
            height: 108
            enabled: !card.busy
            onClicked: select(card.number)
        }
    }
    Column {
        visible: card.showsBack
        x: 28
        y: 140
        spacing: 18
        Repeater {
            model: card.seating.options.length
            Stepper {
                required property int index
                readonly property var option: card.seating.options[index]
                visible: index !== card.betNumber
                enabled: option.counts
                opacity: option.counts ? 1 : 0.35
                title: OptionText.nameOf(option.id)
                text: OptionText.of(option)
                number: card.number * 10 + index
            }
        }
    }
    GameButton {
        objectName: "BTN_Turn"
        visible: card.showsBack
        rank: "quiet"
        text: Texts.get("DONE")
        x: 28
        y: 638
        width: parent.width - 2 * x
        height: 108
        onClicked: select(card.number)
    }
}
