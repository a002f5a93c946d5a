pragma Singleton
import QtQuick

// Which scenes lie above which, whenever they open: `Scene { level: Levels.bar }`. Popups have the level that a scene
// has by itself.
QtObject {
    readonly property int place: -3    // the home lobby, a game
    readonly property int bar: -2
    readonly property int curtain: -1
    readonly property int popup: 0
    readonly property int blocker: 1
    readonly property int toast: 2
    readonly property int store: 3     // where the player pays: the store's, not ours
    readonly property int tool: 4      // what testers see
}
