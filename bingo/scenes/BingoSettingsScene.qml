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

        SettingRow {
            text: Texts.get("BINGO_SETTING_SOUND")
            Toggle {
                objectName: "TGL_Sound"
                on: settings.hasSound
            }
        }
        SettingRow {
            text: Texts.get("BINGO_SETTING_VOICES")
            Toggle {
                objectName: "TGL_Voices"
                on: settings.hasVoices
            }
        }
        SettingRow {
            text: Texts.get("BINGO_SETTING_ROOM_INFO")
            Toggle {
                objectName: "TGL_RoomInfo"
                on: settings.hasRoomInfo
            }
        }
        SettingRow {
            text: Texts.get("BINGO_SETTING_EXTRA_BALLS")
            Toggle {
                objectName: "TGL_ExtraBalls"
                on: settings.hasExtraBalls
            }
        }
        SettingRow {
            text: Texts.get("BINGO_SETTING_BY_HAND")
            Toggle {
                objectName: "TGL_ByHand"
                on: settings.marksByHand
            }
        }
        SettingRow {
            text: Texts.get("BINGO_SETTING_PRIVATE")
            DropdownAdvanced {
                objectName: "DRP_PrivateChat"
                options: ["ACCEPT_ALL", "ACCEPT_FRIENDS", "ASK", "NEVER"].map(wish => Texts.get("SETTING_PRIVATE_" + wish))
                current: settings.privateChat
                width: links.width / 2 - Theme.gap
            }
        }
        SettingRow {
            text: Texts.get("SETTINGS_LANGUAGE")
            DropdownAdvanced {
                objectName: "DRP_Language"
                options: ["English", "Español", "Italiano", "Français", "Português", "Deutsch"]
                current: settings.language
                width: links.width / 2 - Theme.gap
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
