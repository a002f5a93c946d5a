import QtQuick
import shell
import minigames

// The small games in the strip beside the game: a button, and the page in what room there is.
Item {
    id: strip

    MinigamesController { id: games }
    SecondaryButton {
        objectName: "BTN_OpenCloseMinigames"
        text: Texts.get("MINIGAMES")
        width: parent.width - 28
        height: 80
        x: 14
        y: 8
    }
    Loader {
        active: strip.height > 200
        y: 96
        scale: (strip.width - 28) / 760
        x: 14
        transformOrigin: Item.TopLeft
        sourceComponent: MinigamesPage { panel: games }
    }
}
