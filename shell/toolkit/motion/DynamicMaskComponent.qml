import QtQuick
import shell

// Darkens the whole window but for one item, wherever that moves. Touches reach only the item, unless `blocks` is false.
Item {
    id: mask

    property Item target
    property color color: Theme.dark
    property bool blocks: true
    property int margin: Theme.inside  // lit around the item
    property rect hole
    property rect all  // the window, which may be wider or higher than the parent

    function follow() {
        const lit = target.mapToItem(mask, 0, 0, target.width, target.height);
        all = mapFromItem(null, 0, 0, Window.width, Window.height);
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
            x: mask.all.left
            y: mask.all.top
            width: mask.hole.left - x
            height: mask.all.height
        }
        Shade {  // above
            x: mask.hole.x
            y: mask.all.top
            width: mask.hole.width
            height: mask.hole.top - y
        }
        Shade {  // right
            x: mask.hole.right
            y: mask.all.top
            width: mask.all.right - x
            height: mask.all.height
        }
        Shade {  // below
            x: mask.hole.x
            y: mask.hole.bottom
            width: mask.hole.width
            height: mask.all.bottom - y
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
