pragma Singleton
import QtQuick
import shell

// The materials of lists of players.
QtObject {
    readonly property Surface plain: Surface {
        light: "#315AB4"
        dark: "#22458F"
        rim: Theme.line
        edge: Theme.hollow
    }
    readonly property Surface bright: Surface {
        light: "#3F73DC"
        dark: "#2650AC"
        rim: Theme.gold
        edge: Theme.hollow
    }
    readonly property Surface open: Surface {
        light: "#5A93F8"
        dark: "#3672E0"
        rim: "#A9C9FF"
        edge: Theme.hollow
    }
    readonly property Surface sunk: Surface {
        light: "#1E3F8A"
        dark: "#132C66"
        rim: Theme.line
        edge: Theme.hollow
    }
}
