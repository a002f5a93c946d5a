import QtQuick
import engine
import shell

// A toy of the fair, which floats a little; `ahead` from 0 to 1 keeps it out of step with its neighbours.
Picture {
    id: toy

    property real ahead: 0

    transform: Translate { y: Math.sin(2 * Math.PI * (sway.phase + toy.ahead)) * Theme.floatHeight }

    Sway {
        id: sway
        duration: Theme.floating
    }
}
