import QtQuick
import engine
import shell
import social

Scene {
    SettingsController { id: settings }

    PopupFrame {
        controller: settings
        title: Texts.get(settings.isChoosingLanguage ? "SETTINGS_LANGUAGE" : "SETTINGS_TITLE")
        closable: true
        closedBeside: true
        panelWidth: 1280
        leastHeight: 930

        SettingsPage {
            settings: settings
            visible: !settings.isChoosingLanguage
        }
        SettingsLanguages { visible: settings.isChoosingLanguage }
    }
}
