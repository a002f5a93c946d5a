import QtQuick
import shell

// Darkens the whole screen but for one item, wherever that moves. Touches reach only the item, unless `blocks` is false.
Item {
    id: mask

    property Item target
    property color color: Theme.dark
    property bool blocks: true
    property int margin: Theme.inside  // lit around the item
    property rect hole

    function follow() {
        const lit = target.mapToItem(mask, 0, 0, target.width, target.height);
        hole = Qt.rect(lit.x - margin, lit.y - margin, lit.width + 2 * margin, lit.height + 2 * margin);
    }

    anchors.fill: parent
    visible: target
    onTargetChanged: if (target) follow()

    FrameAnimation {
        running: mask.visible
        onTriggered: mask.follow()
    }
    Item {
        anchors.fill: parent
        opacity: Theme.popupShade
        Shade {  // left
            width: mask.hole.x
            height: mask.height
        }
        Shade {  // above
            x: mask.hole.x
            width: mask.hole.width
            height: mask.hole.y
        }
        Shade {  // right
            x: mask.hole.x + mask.hole.width
            width: mask.width - x
            height: mask.height
        }
        Shade {  // below
            x: mask.hole.x
            y: mask.hole.y + mask.hole.height
            width: mask.hole.width
            height: mask.height - y
        }
        BorderImage {
            x: mask.hole.x
            y: mask.hole.y
            width: mask.hole.width
            height: mask.hole.height
            source: Pictures.named("hole", mask.color)
            border.left: 40
            border.right: 40
            border.top: 40
            border.bottom: 40
        }
    }

    component Shade: Rectangle {
        color: parent.parent.color
        MouseArea {
            anchors.fill: parent
            enabled: parent.parent.parent.blocks
            hoverEnabled: enabled
            onWheel: wheel => wheel.accepted = true
        }
    }
}
