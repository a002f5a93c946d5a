import QtQuick
import engine
import shell
import tables

// The emoji beside my face: a button, and the choice that it opens.
Item {
    id: emojis

    width: Theme.control
    height: Theme.control

    InGamePlayerEmojiPanel { id: panel }
    Control {
        id: beside
        objectName: "BTN_CloseEmoji"
        visible: panel.isOpen
        parent: emojis.parent
        anchors.fill: parent
        z: 1
        MouseArea {
            anchors.fill: parent
            onClicked: beside.press()
        }
    }
    IconButton {
        id: button
        objectName: "BTN_Emoji"
        icon: "smiley"
        SequentialAnimation on x {
            running: panel.isRefusing
            loops: 3
            NumberAnimation { to: 8; duration: 50 }
            NumberAnimation { to: -8; duration: 50 }
            NumberAnimation { to: 0; duration: 50 }
        }
        Ring {
            visible: panel.blocked > 0
            anchors.fill: parent
            anchors.margins: 10
            thickness: 8
            value: panel.blocked
            color: Theme.gold
            track: Qt.alpha(Theme.dark, 0.4)
        }
    }
    Bubble {
        text: panel.isRefusing ? Texts.get("EMOJI_WAIT") : ""
        tail: "left"
        x: 116
        y: 8
    }
    KeyFence {
        closed: panel.isOpen
        onBack: beside.press()
        parent: emojis.parent
        z: 2
        x: emojis.x - 150
        y: emojis.y - height - 20
        width: choice.width + 40
        height: choice.height + 40
        visible: scale > 0
        scale: panel.isOpen ? 1 : 0
        transformOrigin: Item.BottomLeft
        Behavior on scale {
            NumberAnimation {
                duration: Theme.slide
                easing.type: Easing.OutCubic
            }
        }
        Shadow { drop: 12 }
        Plate {
            anchors.fill: parent
            radius: 40
            lip: 8
            line: 4
            surface: Surfaces.night
        }
        Grid {
            id: choice
            x: 20
            y: 16
            columns: 4
            spacing: 8
            Repeater {
                model: panel.emojis
                Pressable {
                    id: emoji
                    required property string modelData
                    objectName: "BTN_Emoji_" + modelData
                    width: 108
                    height: 108
                    Picture {
                        name: emoji.modelData
                        size: 84
                        scale: emoji.down ? 1.2 : 1
                        anchors.centerIn: parent
                    }
                    FocusRing {
                        control: emoji
                        radius: 30
                    }
                }
            }
        }
    }
}
