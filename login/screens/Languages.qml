import QtQml

// The app's languages, each by its own name, in the order that the code counts them in.
QtObject {
    readonly property var known: [
        { code: "en", name: "English" },
        { code: "es", name: "Español" },
        { code: "it", name: "Italiano" },
        { code: "fr", name: "Français" },
        { code: "pt", name: "Português" },
        { code: "de", name: "Deutsch" }
    ]
}
