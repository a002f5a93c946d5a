import QtQuick
import engine
import shell

// The hand below the choices, which goes from one to the other until the player has chosen.
Item {
    id: pointer

    property list<Item> choices
    property bool active
    property int at: -1  // hidden for a moment first

    onActiveChanged: at = -1

    PointSelectorComponent {
        readonly property Item choice: pointer.choices[Math.max(0, pointer.at % 2)]
        direction: "up"
        size: 120
        visible: pointer.active && pointer.at >= 0
        x: choice.x + choice.width / 2
        y: choice.parent.y + choice.y + choice.height - pointer.y - 20
    }
    Sway {
        running: pointer.active
        duration: pointer.at < 0 ? 1000 : 500
        onCameRound: ++pointer.at
    }
}
