import QtQuick
import shell

// The app's languages, each by its own name. Tells the chosen one's index.
DropdownAdvanced {
    objectName: "DRP_Language"
    options: [
        { text: "English", picture: "flag-en" },
        { text: "Español", picture: "flag-es" },
        { text: "Italiano", picture: "flag-it" },
        { text: "Français", picture: "flag-fr" },
        { text: "Português", picture: "flag-pt" },
        { text: "Deutsch", picture: "flag-de" }
    ]
    current: ["en", "es", "it", "fr", "pt", "de"].indexOf(Texts.language)
}
