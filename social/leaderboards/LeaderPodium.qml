import QtQuick
import shell

// The first three: gold in the middle and highest, silver at the left, bronze at the right. They rise with the third
// first.
Item {
    id: podium

    property var players: []
    property bool isShown: false

    readonly property var blocks: [
        { x: 262, height: 366, size: 214, surface: gold }, { x: 0, height: 286, size: 172, surface: silver },
        { x: 524, height: 246, size: 172, surface: bronze }
    ]

    width: 776
    height: 622

    Picture {
        name: "sunburst"
        size: 760
        x: 8
        y: -200
        opacity: 0.35
    }
    Repeater {
        model: podium.blocks
        Item {
            id: place

            required property var modelData
            required property int index
            readonly property var player: podium.players[index]
            readonly property bool isUp: podium.isShown && player !== undefined

            x: modelData.x
            y: podium.height - height
            width: 252
            height: isUp ? modelData.height : 60
            opacity: isUp
            Behavior on height {
                SequentialAnimation {
                    PauseAnimation { duration: 200 * (2 - place.index) }
                    NumberAnimation {
                        duration: 300
                        easing.type: Easing.OutBack
                    }
                }
            }
            Behavior on opacity {
                SequentialAnimation {
                    PauseAnimation { duration: 200 * (2 - place.index) }
                    NumberAnimation { duration: 120 }
                }
            }

            Picture {
                visible: !place.index
                name: "glow"
                size: 400
                anchors.centerIn: face
            }
            Plate {
                anchors.fill: parent
                radius: 30
                lip: 10
                line: 4
                surface: place.modelData.surface
            }
            Label {
                text: place.player?.place || place.index + 1  // two can share one
                size: place.index ? 74 : 104
                raised: true
                color: Theme.cream
                width: parent.width
                y: parent.height - height - 16
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                text: place.player?.name ?? ""
                size: 36
                raised: true
                color: Theme.cream
                x: 14
                y: place.index ? 28 : 46
                width: parent.width - 28
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                text: place.player?.chips ?? ""
                size: 34
                raised: true
                color: Theme.cream
                x: 14
                y: place.index ? 74 : 96
                width: parent.width - 28
                horizontalAlignment: Text.AlignHCenter
            }
            Touchable {
                id: face
                objectName: "BTN_TopPlayer"
                width: place.modelData.size
                height: width
                x: (parent.width - width) / 2
                y: 16 - height
                onClicked: select(place.index)
                UserAvatar {
                    userId: place.player?.id ?? ""
                    userName: place.player?.name ?? ""
                    avatarUrl: place.player?.avatar ?? ""
                    origin: "RANKING"
                    enabled: false
                    size: parent.width
                    framed: !place.index
                }
                FocusRing { control: face }
            }
            Picture {
                visible: !place.index
                name: "crown"
                size: 124
                x: (parent.width - width) / 2
                y: face.y - 86
            }
        }
    }

    Surface {
        id: gold
        light: "#FFBE3C"
        dark: "#DB7A10"
        rim: "#FFE9AE"
        edge: "#9A560A"
    }
    Surface {
        id: silver
        light: "#8EA3D6"
        dark: "#53689F"
        rim: "#D8E2F8"
        edge: "#33437A"
    }
    Surface {
        id: bronze
        light: "#E59A66"
        dark: "#B0612F"
        rim: "#F8C7A0"
        edge: "#6E3614"
    }
}
