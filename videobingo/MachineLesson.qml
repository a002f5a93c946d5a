import QtQuick
import shell
import videobingo

// For a newcomer's first match: light on one control, darkness around it, a hand, and the deejay's word.
Item {
    id: lesson

    property Item target
    property string text
    readonly property bool isDue: Boolean(target) && target.visible && target.enabled

    anchors.fill: parent
    visible: isDue

    DynamicMaskComponent {
        id: light
        target: lesson.isDue ? lesson.target : null
    }
    Loader {
        active: lesson.isDue
        sourceComponent: CustomSoundFX { fx: "lesson" }
    }
    Item {
        readonly property bool isLow: light.hole.y > lesson.height / 2
        width: 1120
        height: 300
        anchors.horizontalCenter: parent.horizontalCenter
        y: isLow ? 440 : lesson.height - 420

        Picture {
            name: "deejay"
            width: 331
            height: 300
        }
        Panel {
            x: 350
            width: 770
            height: Math.max(180, words.height + 2 * Theme.gap + chrome)
            anchors.verticalCenter: parent.verticalCenter
            Label {
                id: words
                objectName: "TXT_Lesson"
                text: lesson.text
                size: Theme.action
                width: parent.width - 2 * Theme.edge
                anchors.centerIn: parent
                wrapMode: Text.WordWrap
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    PointSelectorComponent {
        readonly property bool isAbove: light.hole.y > lesson.height / 2
        direction: isAbove ? "down" : "up"
        x: light.hole.x + light.hole.width / 2
        y: light.hole.y + (isAbove ? 24 : light.hole.height - 24)
    }
}
