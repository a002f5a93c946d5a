import QtQuick
import shell

// The ground of the bar at the top, or at the bottom of the screen.
Rectangle {
    id: ground

    property bool atBottom: false
    property bool violet: false

    width: parent.width
    height: atBottom ? 124 : 126
    gradient: Gradient {
        GradientStop {
            position: 0
            color: ground.violet ? "#6440C4" : Theme.raised
        }
        GradientStop {
            position: 1
            color: ground.violet ? "#3A2288" : ground.atBottom ? Theme.calm : Theme.deep
        }
    }

    Rectangle {
        y: ground.atBottom ? 0 : parent.height - 4
        width: parent.width
        height: 5
        color: ground.violet ? "#A58BF0" : Theme.line
    }
    Rectangle {
        visible: !ground.atBottom
        y: parent.height + 1
        width: parent.width
        height: 6
        color: Qt.alpha(Theme.shadow, 0.25)
    }
}
