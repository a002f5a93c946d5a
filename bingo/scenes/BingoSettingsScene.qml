import QtQuick
import engine
import shell
import bingo

Scene {
    BingoSettingsController { id: settings }
    PopupFrame {
        id: frame
        controller: settings
        title: Texts.get("BINGO_SETTINGS")
        closable: true
        closedBeside: true
        besideName: "BTN_Close"
        panelWidth: 1180
        gap: 14

        component Choice: Item {
            property alias name: toggle.objectName
            property alias on: toggle.on
            property string text
            width: parent.width
            height: 72
            Label {
                text: parent.text
                size: 40
                width: parent.width - toggle.width - Theme.gap
                height: parent.height
                verticalAlignment: Text.AlignVCenter
            }
            Toggle {
                id: toggle
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
            }
        }
        Choice {
            name: "TGL_Sound"
            text: Texts.get("BINGO_SETTING_SOUND")
            on: settings.hasSound
        }
        Choice {
            name: "TGL_Voices"
            text: Texts.get("BINGO_SETTING_VOICES")
            on: settings.hasVoices
        }
        Choice {
            name: "TGL_RoomInfo"
            text: Texts.get("BINGO_SETTING_ROOM_INFO")
            on: settings.hasRoomInfo
        }
        Choice {
            name: "TGL_ExtraBalls"
            text: Texts.get("BINGO_SETTING_EXTRA_BALLS")
            on: settings.hasExtraBalls
        }
        Choice {
            name: "TGL_ByHand"
            text: Texts.get("BINGO_SETTING_BY_HAND")
            on: settings.marksByHand
        }
        Item {
            width: parent.width
            height: 96
            Label {
                text: Texts.get("BINGO_SETTING_PRIVATE")
                size: 40
                width: parent.width / 2
                height: parent.height
                verticalAlignment: Text.AlignVCenter
            }
            DropdownAdvanced {
                objectName: "DRP_PrivateChat"
                options: ["ACCEPT_ALL", "ACCEPT_FRIENDS", "ASK", "NEVER"].map(wish => Texts.get("SETTING_PRIVATE_" + wish))
                current: settings.privateChat
                width: parent.width / 2 - Theme.gap
                anchors.right: parent.right
            }
        }
        Item {
            width: parent.width
            height: 96
            Label {
                text: Texts.get("SETTINGS_LANGUAGE")
                size: 40
                width: parent.width / 2
                height: parent.height
                verticalAlignment: Text.AlignVCenter
            }
            DropdownAdvanced {
                objectName: "DRP_Language"
                options: ["English", "Español", "Italiano", "Français", "Português", "Deutsch"]
                current: settings.language
                width: parent.width / 2 - Theme.gap
                anchors.right: parent.right
            }
        }
        Row {
            id: links
            width: parent.width
            spacing: Theme.gap
            readonly property real share: (width - 3 * spacing) / 4
            QuietButton {
                objectName: "BTN_Rules"
                text: Texts.get("BINGO_RULES")
                size: 32
                width: links.share
            }
            QuietButton {
                objectName: "BTN_Terms"
                text: Texts.get("BINGO_TERMS")
                size: 32
                width: links.share
            }
            QuietButton {
                objectName: "BTN_Account"
                text: Texts.get("BINGO_ACCOUNT")
                size: 32
                width: links.share
            }
            QuietButton {
                objectName: "BTN_LogOut"
                text: Texts.get("LOGOUT")
                size: 32
                width: links.share
            }
        }
    }
}
