import QtQuick
import shell
import login

// Shows the app's language and offers the others. Tells the chosen one's index.
DropdownAdvanced {
    objectName: "DRP_Language"
    options: languages.known.map(one => ({ text: one.name, picture: "flag-" + one.code }))
    current: languages.known.findIndex(one => one.code === Texts.language)

    Languages { id: languages }
}
