import QtQuick
import shell

// The best three: the first in the middle, the second at the left. They rise on their steps.
Item {
    id: podium

    property var players: []
    property bool isShown: false

    height: 560

    Repeater {
        model: [  // place, where it stands, height, light and dark of the step
            [0, 1, 226, "#FFDC78", "#F09A1C", Theme.goldEdge],
            [1, 0, 168, "#E4EBFA", "#94A6CF", "#5D6E9B"],
            [2, 2, 122, "#F2B07A", "#B9683A", "#7A3E1E"]
        ]
        Item {
            id: place
            required property var modelData
            readonly property var player: podium.players[modelData[0]]

            visible: player !== undefined
            width: podium.width / 3 - 10
            height: podium.height
            x: modelData[1] * (podium.width / 3) + 5

            Plate {
                id: block
                width: parent.width
                height: podium.isShown ? place.modelData[2] : 0
                anchors.bottom: parent.bottom
                radius: Theme.buttonRadius
                lip: Theme.tileLip
                line: 4
                surface: Surface {
                    light: place.modelData[3]
                    dark: place.modelData[4]
                    rim: Theme.cream
                    edge: place.modelData[5]
                }
                Behavior on height {
                    NumberAnimation {
                        duration: 500 + 160 * place.modelData[0]
                        easing.type: Easing.OutBack
                    }
                }
            }
            Label {
                text: place.modelData[0] + 1
                size: Theme.hero
                color: Theme.ink
                width: parent.width
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 16
                horizontalAlignment: Text.AlignHCenter
            }
            UserAvatar {
                id: avatar
                userId: place.player?.id ?? ""
                userName: place.player?.name ?? ""
                looksUp: true
                tint: Surfaces.hue(place.player?.hue ?? "").dark
                size: place.modelData[0] ? 128 : 156
                anchors.bottom: who.top
                anchors.bottomMargin: 2
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Picture {
                visible: place.modelData[0] === 0
                name: "crown"
                size: 84
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: avatar.top
                anchors.bottomMargin: -22
            }
            Column {
                id: who
                width: parent.width
                anchors.bottom: block.top
                anchors.bottomMargin: 4
                Label {
                    text: place.player?.name ?? ""
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                }
                Label {
                    text: place.player?.chips ?? ""
                    size: Theme.least
                    color: Theme.chips
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
    }
}
