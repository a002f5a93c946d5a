import QtQuick
import shell

// The ground of the bar at the top, or at the bottom of the screen.
Rectangle {
    id: ground

    property bool atBottom: false

    width: parent.width
    height: atBottom ? 124 : 126
    gradient: Gradient {
        GradientStop {
            position: 0
            color: Theme.raised
        }
        GradientStop {
            position: 1
            color: ground.atBottom ? Theme.calm : Theme.deep
        }
    }

    Rectangle {
        y: ground.atBottom ? 0 : parent.height - 4
        width: parent.width
        height: 5
        color: Theme.line
    }
    Rectangle {
        visible: !ground.atBottom
        y: parent.height + 1
        width: parent.width
        height: 6
        color: Qt.alpha(Theme.shadow, 0.25)
    }
}
