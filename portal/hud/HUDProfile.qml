import QtQuick
import shell
import portal

// The player in the top bar: face, name, and the level where there is one. A press leads to the profile.
Pressable {
    id: profile

    required property HUDView hud
    property bool showsChips: false  // instead of the level, and all of it smaller

    readonly property int nameWidth: showsChips ? 168 : 214
    readonly property int distance: showsChips ? Theme.inside : Theme.gap  // of the name from the face
    readonly property int leastWidth: face.width + distance + 80

    implicitWidth: face.width + distance + nameWidth
    implicitHeight: 110

    PlayerPicture {
        id: face
        userId: profile.hud.userId
        avatarUrl: profile.hud.avatar
        size: profile.height
        tint: Surfaces.coral.light
        scale: profile.down ? 0.95 : 1
        Behavior on scale {
            NumberAnimation { duration: Theme.press }
        }
    }
    Column {
        anchors.left: face.right
        anchors.leftMargin: profile.distance
        anchors.right: parent.right
        anchors.rightMargin: profile.showsChips ? 0 : 8
        anchors.verticalCenter: parent.verticalCenter
        spacing: profile.showsChips ? 0 : 4

        Label {
            text: profile.hud.username
            size: profile.showsChips ? 30 : 36
            width: parent.width
        }
        Loader {
            active: profile.hud.level > 0 && !profile.showsChips
            visible: active
            sourceComponent: Row {
                spacing: Theme.inside
                Picture {  // at the slots stars are something else, in their lobby as at a machine
                    name: profile.hud.layout === HUDView.BINGO ? "star" : "crown"
                    size: 42
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    id: level
                    text: profile.hud.level
                    size: 32
                    anchors.verticalCenter: parent.verticalCenter
                }
                Meter {
                    visible: width > 30
                    width: Math.min(108, profile.width - face.width - level.width - 90)
                    value: profile.hud.progress
                    anchors.verticalCenter: parent.verticalCenter
                    Behavior on value {
                        NumberAnimation {
                            duration: 300
                            easing.type: Easing.InOutCubic
                        }
                    }
                }
            }
        }
        Loader {
            active: profile.showsChips
            visible: active
            sourceComponent: Row {
                spacing: 6
                Picture {
                    name: "chip-gold"
                    size: 28
                    anchors.verticalCenter: parent.verticalCenter
                }
                Label {
                    text: profile.hud.chips < 1e7 ? Texts.amount(profile.hud.chips) : Texts.shortAmount(profile.hud.chips)
                    size: Theme.least
                    color: Theme.chips
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
    FocusRing {
        control: profile
        radius: height / 2
    }
}
