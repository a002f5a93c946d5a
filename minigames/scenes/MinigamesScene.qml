import QtQuick
import engine
import shell
import portal
import minigames

// The small games below the top bar, over whatever the player does there. What lies beside them can be touched.
Scene {
    id: scene
    level: Levels.curtain

    MinigamesController { id: games }
    MinigamesPage {
        panel: games
        x: Fit.left + 1018 + (scene.width - Fit.left - Fit.right - 1920)
        y: games.isShown ? 136 : -height - 40
        visible: y > -height - 40
        Behavior on y {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutCubic
            }
        }
    }
}
