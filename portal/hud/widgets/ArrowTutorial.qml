import QtQuick
import engine
import shell
import portal

// A golden arrow that nods at what lies below it. A newcomer sees it once.
Item {
    id: arrow

    property int size: 150
    readonly property real rim: size / 21

    width: size
    height: size * 1.13
    opacity: controller.isShown ? 1 : 0
    visible: opacity > 0
    Behavior on opacity {
        NumberAnimation { duration: 500 }
    }

    component Arrow: Icon {
        name: "arrow-fat-down"
        size: arrow.size
    }

    ArrowTutorialComponent { id: controller }
    AspectRatioHandler {}
    Loader {
        active: arrow.opacity > 0
        sourceComponent: Item {
            width: arrow.width
            height: arrow.height
            y: Theme.floatHeight * (1 + sway.wave)
            Sway {
                id: sway
                duration: Theme.turnaround
            }
            Arrow {
                y: Theme.shadowDrop + arrow.rim
                color: Theme.shadow
                opacity: Theme.shadowStrength
            }
            Repeater {  // a rim sets it off from pictures
                model: 12
                Item {
                    required property int index
                    readonly property real angle: index * Math.PI / 6
                    x: arrow.rim * Math.cos(angle)
                    y: arrow.rim * Math.sin(angle) + 3
                    Arrow { color: Theme.cream }
                }
            }
            Arrow {
                y: 6
                color: Theme.goldEdge
            }
            Arrow { color: Theme.gold }
        }
    }
}
