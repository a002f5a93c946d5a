import QtQuick
import engine
import portal
import diagnostics

// The tools that the operators can open for a player. It is there only for those who have one.
Scene {
    persistent: true
    level: Levels.tool

    InAppDebugToolsHandler_AppLovinMax {}
}
