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
    KeyFence {
        width: page.width
        height: page.height
        closed: games.isShown
        takesBackAlone: true
        onBack: away.press()
        x: Fit.left + 1018 + (scene.width - Fit.left - Fit.right - 1920)
        y: games.isShown ? 136 : -height - 40
        visible: y > -height - 40
        Behavior on y {
            NumberAnimation {
                duration: 300
                easing.type: Easing.OutCubic
            }
        }

        Control {
            id: away
            objectName: "BTN_OpenCloseMinigames"
        }
        MinigamesPage {
            id: page
            panel: games
        }
    }
}
