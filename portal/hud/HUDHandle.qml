import QtQuick
import shell
import portal

// What is left of the top bar while it is away: a tab, and the player if the game wants so. It is narrow: the seats and
// boards of some games begin beside it.
Loader {
    id: handle

    required property HUDView hud
    property string badge  // of a button that the bar has taken along
    readonly property bool showsProfile: hud.isProfileAlwaysVisible && !hud.isOpened

    active: visible
    height: 96
    opacity: hud.isHidden
    visible: opacity > 0
    Behavior on opacity {
        NumberAnimation { duration: Theme.topBarIn }
    }

    sourceComponent: Item {
        implicitWidth: plate.width

        Item {  // cuts off the plate's upper corners: the tab hangs from the edge
            width: plate.width + 2 * Theme.gap
            height: handle.height + Theme.gap
            x: -Theme.gap
            clip: true
            Plate {
                id: plate
                x: Theme.gap
                y: -Theme.buttonRadius
                width: content.width + Theme.inside
                height: handle.height - y
                surface: Surfaces.night
                radius: Theme.buttonRadius
                lip: Theme.buttonLip
                line: Theme.rim
            }
        }
        Row {
            id: content
            x: Theme.inside
            height: handle.height - Theme.buttonLip
            HUDProfile {
                objectName: "BTN_PROFILE"
                hud: handle.hud
                showsChips: true
                visible: handle.showsProfile
                height: 66
                anchors.verticalCenter: parent.verticalCenter
            }
            Pressable {
                id: tab
                objectName: handle.hud.isOpened ? "BTN_HIDE_HUD" : "BTN_SHOW_HUD"
                width: 60
                height: parent.height
                Icon {
                    name: "caret-down"
                    line: true
                    size: 44
                    rotation: handle.hud.isOpened ? 180 : 0
                    anchors.centerIn: parent
                    Behavior on rotation {
                        NumberAnimation { duration: Theme.topBarIn }
                    }
                }
                Badge {
                    text: handle.hud.isOpened ? "" : handle.badge
                    anchors.horizontalCenter: parent.right
                    anchors.verticalCenter: parent.bottom
                }
                FocusRing {
                    control: tab
                    radius: Theme.buttonRadius
                }
            }
        }
    }
}
