import QtQuick
import shell
import portal

// A tile over both rows, with room for more: its pictures float.
ShortcutTile {
    id: tall

    readonly property int room: height - 110  // above the name
    readonly property bool isAlone: !tall.modelData.effect

    height: 620
    picture: ""

    Item {
        id: art
        width: parent.width
        height: parent.height
        SequentialAnimation on y {
            loops: Animation.Infinite
            PauseAnimation { duration: 180 * tall.index }  // neighbours don't move as one
            NumberAnimation {
                from: 0
                to: -Theme.floatHeight
                duration: Theme.floating / 2
                easing.type: Easing.InOutSine
            }
            NumberAnimation {
                to: 0
                duration: Theme.floating / 2
                easing.type: Easing.InOutSine
            }
        }
        Picture {
            name: tall.modelData.picture
            width: parent.width - (tall.width > 300 ? 64 : 28)
            height: Math.min(width, tall.room * (tall.isAlone ? 1 : 0.62) - 24)
            anchors.horizontalCenter: parent.horizontalCenter
            y: tall.isAlone ? (tall.room - height) / 2 + 12 : tall.badge ? 52 : 32
        }
        Picture {
            name: tall.modelData.effect
            visible: !tall.isAlone
            width: parent.width * 0.76
            height: tall.room * 0.38
            anchors.horizontalCenter: parent.horizontalCenter
            y: tall.room - height + 8
        }
    }
}
