import QtQuick
import shell
import tables

// What is played at this table, while it fills. Its owner can open a private one to everybody.
Item {
    id: card

    required property TableController controller

    readonly property bool hasSwitch: controller.isOwner && controller.isPrivate
    readonly property int seated: controller.seats.filter(seat => seat.id).length
    readonly property int columns: controller.rules.length > 2 ? 2 : 1  // few may be long
    readonly property int rows: Math.ceil(controller.rules.length / columns)

    width: 720
    height: 152 + rows * 120 + (hasSwitch ? 108 : 0)

    Shadow {
        drop: 12
        opacity: 0.6
    }
    Plate {
        anchors.fill: parent
        radius: 44
        lip: 10
        line: 4
        surface: Surfaces.night
    }
    Label {
        text: Texts.get("WAITING_PLAYERS")
        size: 46
        raised: true
        x: 30
        y: 22
        width: parent.width - 60
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Texts.get("WAITING_SEATED", card.seated, card.controller.seats.length)
        size: 30
        strong: false
        color: Theme.mist
        x: 30
        y: 82
        width: parent.width - 60
        horizontalAlignment: Text.AlignHCenter
    }
    Flow {
        x: 32
        y: 138
        width: parent.width - 64
        spacing: 16
        Repeater {
            model: card.controller.rules
            Flat {
                id: rule
                required property int index
                required property var modelData  // sign; name, a key; text
                readonly property bool isBet: modelData.sign === "chip-gold"
                readonly property bool isAlone: card.columns === 1 || (index % 2 === 0 && index === card.controller.rules.length - 1)
                width: isAlone ? 656 : 320
                height: 104
                radius: 28
                color: Qt.alpha(Theme.dark, 0.36)
                line: 0
                Icon {
                    visible: name
                    name: rule.isBet ? "" : rule.modelData.sign
                    size: 58
                    color: Theme.mist
                    x: 20
                    anchors.verticalCenter: parent.verticalCenter
                }
                Picture {
                    visible: name
                    name: rule.isBet ? rule.modelData.sign : ""
                    size: 62
                    x: 18
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: Texts.get(rule.modelData.name)
                    size: 28
                    strong: false
                    color: Theme.mist
                    x: 98
                    y: 12
                    width: rule.width - 114
                }
                Label {
                    text: rule.modelData.text
                    size: 38
                    color: rule.isBet ? Theme.chips : Theme.cream
                    x: 98
                    y: 46
                    width: rule.width - 114
                }
            }
        }
    }
    Icon {
        visible: card.hasSwitch
        name: "lock-simple"
        size: 52
        color: Theme.chips
        x: 46
        y: card.height - 96
    }
    Label {
        visible: card.hasSwitch
        text: Texts.get("OPEN_TABLE")
        size: 34
        x: 118
        y: card.height - 92
        width: 330
    }
    IconButton {
        objectName: "BTN_PrivateHelp"
        visible: card.hasSwitch
        icon: "question"
        width: 72
        height: 72
        x: parent.width - 256
        y: card.height - 106
    }
    Toggle {
        objectName: "TGL_Public"
        visible: card.hasSwitch
        on: card.controller.isOpening
        x: parent.width - width - 40
        y: card.height - 106
    }
    CloseArea {
        objectName: "BTN_ClosePrivateHelp"
        parent: card.parent
        anchors.fill: parent
        z: 1
        visible: card.controller.isPrivateExplained && card.visible && card.hasSwitch
        Panel {
            width: card.width
            height: words.height + 96 + chrome
            x: card.x
            y: Math.max(24, card.y + card.height - height - 124)
            title: Texts.get("PRIVATE_TABLE_TITLE")
            Words {
                id: words
                text: Texts.get("PRIVATE_TABLE_MEANS")
                size: 34
                y: 48
                width: parent.width - 96
            }
        }
    }
}
