import QtQuick
import engine
import shell
import portal

// The home lobby, below the top bar and above the bottom one. While a game runs there is nothing of it.
Scene {
    id: scene
    level: Levels.place

    GameLauncher { id: launcher }
    TheLobbyView { id: view }
    TheLobbyController { id: controller }
    TheLobbyDirector {}
    ShortcutClickProcessor {}
    LobbiesScreenViewTracker {}

    readonly property int topBar: 138
    readonly property int bottomBar: 124

    Item {
        anchors.fill: parent
        visible: launcher.isCanvasOn
        opacity: launcher.backgroundAlpha

        Backdrop {
            calm: view.isMain ? 0 : 0.35
            Behavior on calm {
                NumberAnimation { duration: Theme.topBarIn }
            }
        }
        Lights { y: scene.topBar - 12 }
        Item {
            anchors.fill: parent
            anchors.topMargin: scene.topBar
            anchors.bottomMargin: scene.bottomBar
            opacity: launcher.contentAlpha * view.alpha
            transform: Translate { y: view.slide }

            MainTiles {
                visible: view.isMain
                tiles: view.isMain ? view.large : []
            }
            CustomTiles {
                visible: !view.isMain
                lobby: view
            }
        }
        Rectangle {
            anchors.fill: parent
            visible: controller.isVeiled
            color: Theme.dark
            opacity: Theme.popupShade
        }
        MouseArea {  // the lobby takes no touch: it is coming, or a game is
            anchors.fill: parent
            visible: controller.isVeiled || !launcher.takesTouches
            hoverEnabled: true
        }
    }
}
