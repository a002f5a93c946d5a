import QtQuick
import shell

Item {
    id: page

    Panel {
        x: Theme.edge
        y: Theme.tileGap
        width: 884
        height: 480
        paper: false
        title: "Bilder"
        Row {
            x: Theme.tileGap
            y: Theme.gap
            spacing: Theme.gap
            Avatar { size: 130 }
            Avatar {
                size: 130
                picture: "panda"
            }
            UserAvatar {
                objectName: "BTN_Avatar"
                userId: "42"
                userName: "Lucía"
                avatarUrl: "http://a/42.png"
                size: 130
            }
            PaintedPicture {
                name: "prizewheel"
                width: 130
                height: 130
                value: 0.7
            }
            PaintedPicture {
                name: "trophy"
                second: "gift"
                delta: 0.5
                width: 130
                height: 130
            }
        }
        Row {
            x: Theme.tileGap
            y: 190
            spacing: Theme.gap
            PictureButton {
                objectName: "BTN_Gift"
                picture: "gift"
                size: 116
                LongPressButtonController { objectName: "BTN_GiftInfo" }
            }
            PictureButton {
                picture: "gift"
                size: 116
                enabled: false
            }
            PlayingCard {
                rank: "K"
                suit: "heart"
                width: 84
            }
            PlayingCard {
                rank: "K"
                suit: "heart"
                width: 84
                tint: Theme.dimmed
            }
            TexturedPolyLine {
                width: 260
                height: 130
                points: [Qt.point(15, 20), Qt.point(90, 100), Qt.point(170, 20), Qt.point(245, 60)]
                thickness: 28
                name: "beam"
                color: Theme.gold
            }
        }
    }
    Panel {
        x: 964
        y: Theme.tileGap
        width: 908
        height: 480
        title: "Bewegung"
        Column {
            x: Theme.tileGap
            y: Theme.gap
            spacing: Theme.gap
            Row {
                spacing: Theme.gap
                SecondaryButton {
                    objectName: "BTN_Fade"
                    text: "Ein und aus"
                    onClicked: group.shown = !group.shown
                }
                SecondaryButton {
                    objectName: "BTN_Chips"
                    text: "Fichas"
                    onClicked: chips.burst(24)
                    ChipBurst {
                        id: chips
                        objectName: "chips"
                        anchors.centerIn: parent
                    }
                }
                SecondaryButton {
                    objectName: "BTN_Confetti"
                    text: "Confeti"
                    onClicked: confetti.rains = !confetti.rains
                }
            }
            Row {
                spacing: Theme.gap
                SecondaryButton {
                    objectName: "BTN_Spotlight"
                    text: "Ayuda"
                    onClicked: mask.target = page.target
                }
                DynamicFadeInOut {
                    id: group
                    objectName: "fading"
                    scales: true
                    offset: Qt.point(200, 0)
                    width: 300
                    height: 104
                    PrimaryButton {
                        objectName: "BTN_Inside"
                        text: "Weiterspielen"
                        width: parent.width
                    }
                }
            }
        }
    }

    readonly property Item target: tile
    Tile {
        id: tile
        objectName: "BTN_Target"
        x: 784
        y: 580
        title: "Rummy"
        picture: "rummy"
        hue: "coral"
        onClicked: mask.target = null
    }
    DynamicMaskComponent {
        id: mask
        objectName: "mask"
        target: null
        PointSelectorComponent {
            x: mask.hole.x + mask.hole.width / 2
            y: mask.hole.y + 40
        }
    }
    Confetti {
        id: confetti
        objectName: "confetti"
    }
}
