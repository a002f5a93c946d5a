import QtQuick
import shell
import portal

// A golden arrow that nods at what lies below it. A newcomer sees it once.
Item {
    id: arrow

    width: 150
    height: 170
    opacity: controller.isShown ? 1 : 0
    visible: opacity > 0
    Behavior on opacity {
        NumberAnimation { duration: 500 }
    }

    ArrowTutorialComponent { id: controller }
    AspectRatioHandler {}
    Item {
        width: parent.width
        height: parent.height
        Repeater {  // its shadow, its edge, and the arrow itself
            model: [Theme.shadow, Theme.goldEdge, Theme.gold]
            Icon {
                required property int index
                required property color modelData
                name: "arrow-fat-down"
                size: arrow.width
                color: modelData
                opacity: index === 0 ? Theme.shadowStrength : 1
                y: Theme.shadowDrop * (1 - index / 2)
            }
        }
        SequentialAnimation on y {
            running: arrow.visible
            loops: Animation.Infinite
            NumberAnimation {
                from: 0
                to: 2 * Theme.floatHeight
                duration: Theme.turnaround / 2
                easing.type: Easing.InOutSine
            }
            NumberAnimation {
                to: 0
                duration: Theme.turnaround / 2
                easing.type: Easing.InOutSine
            }
        }
    }
}
