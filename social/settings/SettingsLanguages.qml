import QtQuick
import shell
import login

// The app's languages, to choose one.
Grid {
    id: grid

    width: parent.width
    columns: 2
    spacing: Theme.tileGap

    Languages { id: languages }
    Repeater {
        model: languages.known
        GameButton {
            objectName: "BTN_Language_" + modelData.code
            rank: modelData.code === Texts.language ? "primary" : "quiet"
            text: modelData.name
            picture: "flag-" + modelData.code
            width: (grid.width - grid.spacing) / 2
            height: 130
        }
    }
}
