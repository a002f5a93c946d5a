import QtQuick
import engine
import shell
import portal

// What a newcomer sees of a tutorial: a hand at what there is to touch, in the light, and a few words beside it.
Scene {
    id: scene
    level: Levels.blocker  // what it shows may lie in a popup

    FTUEController { id: tutorial }

    Item {
        id: layer

        readonly property bool isHere: tutorial.isShown && (tutorial.focus || !tutorial.hasFocus)
        readonly property int fade: 500

        anchors.fill: parent
        opacity: isHere
        visible: opacity > 0
        Behavior on opacity {
            NumberAnimation { duration: layer.fade }
        }

        DynamicMaskComponent {
            id: light
            readonly property bool isLarge: target?.height > 300
            target: tutorial.focus
            margin: isLarge ? 44 : Theme.inside  // pictures rise above a large tile
            opacity: tutorial.isDimmed
            blocks: tutorial.isDimmed && layer.isHere
        }
        DynamicMaskComponent {
            id: touch
            target: tutorial.pointed
            opacity: 0
            blocks: false
        }
        PointSelectorComponent {
            readonly property bool isFromBelow: y < scene.height / 2
            visible: tutorial.pointed
            x: touch.hole.x + touch.hole.width * tutorial.finger.x
            y: touch.hole.y + touch.hole.height * tutorial.finger.y
            direction: isFromBelow ? "up" : "down"
        }
        Panel {
            id: panel

            readonly property int hand: light.isLarge ? 0 : 200  // it needs some room of its own
            readonly property real below: light.hole.y + light.hole.height
            readonly property real place: below > scene.height - light.hole.y - light.hole.height
                ? light.hole.y - hand - height : below + hand

            width: words.width + 2 * Theme.edge
            height: words.height + 2 * Theme.gap + chrome
            x: tutorial.hasFocus ? (scene.width - width) / 2 : Theme.edge  // a drawer may be open at the right
            y: tutorial.hasFocus ? Math.max(Theme.gap, Math.min(scene.height - height - Theme.gap, place))
                                 : scene.height - height - Theme.edge

            Row {
                id: words
                spacing: Theme.edge
                anchors.centerIn: parent
                Label {
                    text: Texts.get(tutorial.message)
                    size: Theme.action
                    width: Math.min(implicitWidth, tutorial.hasFocus ? 1200 : 560)
                    wrapMode: Text.WordWrap
                    anchors.verticalCenter: parent.verticalCenter
                }
                QuietButton {
                    objectName: "BTN_SkipTutorial"
                    text: Texts.get("FTUE_SKIP")
                }
            }
        }
    }
}
