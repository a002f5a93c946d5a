import QtQuick
import engine
import shell
import belote

// Asks for the trump, above my hand: first whether I take the proposed card, then which suit I name.
Panel {
    id: panel

    required property BeloteController controller
    readonly property bool isNaming: asked === 2
    // What it says stays while it closes.
    property int asked: 1
    property string card: ""
    readonly property var suits: [
        { name: "spade", number: 4 },
        { name: "heart", number: 3 },
        { name: "club", number: 1 },
        { name: "diamond", number: 2 }
    ]

    title: Texts.get(isNaming ? "BELOTE_WHICH_TRUMP" : "BELOTE_TRUMP_" + (card.split("-")[1] ?? "heart").toUpperCase())
    width: 880
    height: 452
    visible: scale > 0
    scale: controller.question > 0 ? 1 : 0
    Behavior on scale {
        NumberAnimation {
            duration: 300
            easing.type: panel.controller.question > 0 ? Easing.OutBack : Easing.InBack
        }
    }
    Connections {
        target: panel.controller
        function onChanged() {
            if (panel.controller.question === 0)
                return;
            panel.asked = panel.controller.question;
            panel.card = panel.controller.proposed;
        }
    }

    Item {
        visible: !panel.isNaming
        Picture {
            name: "glow"
            size: 440
            x: -60
            y: -60
            opacity: 0.9
        }
        PlayingCard {
            rank: panel.card.split("-")[0]
            suit: panel.card.split("-")[1] ?? "joker"
            flips: false
            width: 190
            x: 60
            y: 24
            rotation: -5
            lit: true
        }
        Label {
            text: Texts.get("BELOTE_TAKE_HINT")
            size: 38
            strong: false
            lineHeight: 1.05
            wrapMode: Text.WordWrap
            x: 310
            y: 20
            width: 530
            height: 130
            verticalAlignment: Text.AlignVCenter
        }
        PrimaryButton {
            objectName: "BTN_Take"
            text: Texts.get("BELOTE_TAKE")
            size: 46
            x: 310
            y: 168
            width: 300
            height: 116
        }
    }
    Row {
        visible: panel.isNaming
        x: 40
        y: 24
        spacing: 20
        Repeater {
            model: panel.suits
            Pressable {
                id: suit
                required property var modelData
                objectName: "BTN_Suit_" + modelData.number
                width: 185
                height: 162
                enabled: !(panel.controller.barred[modelData.number - 1] ?? true)
                Plate {
                    anchors.fill: parent
                    radius: 36
                    lip: 8
                    line: 4
                    surface: suit.enabled ? Surfaces.quietOnPaper : Surfaces.offOnPaper
                    sink: suit.sink
                }
                Picture {
                    name: suit.modelData.name
                    size: 112
                    opacity: suit.enabled ? 1 : 0.3
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -4
                }
                FocusRing { control: suit }
            }
        }
    }
    QuietButton {
        objectName: "BTN_Pass"
        text: Texts.get("BELOTE_PASS")
        size: 46
        x: panel.isNaming ? 290 : 634
        y: panel.isNaming ? 202 : 168
        width: panel.isNaming ? 300 : 206
        height: panel.isNaming ? 96 : 116
    }
}
