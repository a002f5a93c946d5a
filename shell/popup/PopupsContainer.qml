import QtQuick
import engine
import shell

// Several panels in one place, each behind its tab. The screen's code hears which is chosen under the container's
// objectName; the first one is open at the start.
Control {
    id: container

    property var titles: []         // the tabs' texts, one for each panel
    property var hidden: []         // the numbers of tabs that are not offered
    property int current: 0
    default property alias panels: place.data

    function show(index: int) {
        if (index === current)
            return;
        current = index;
        select(index);
    }

    Row {
        id: tabs

        readonly property real natural: Array.from(visibleChildren).reduce((width, one) => width + one.implicitWidth, 0)
        readonly property real room: container.width - spacing * (container.titles.length - container.hidden.length - 1)

        spacing: Theme.inside
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            model: container.titles
            Tab {
                objectName: "TAB_" + index
                visible: !container.hidden.includes(index)
                width: implicitWidth * Math.min(1, tabs.room / tabs.natural)  // long words
                text: modelData
                current: index === container.current
                onClicked: container.show(index)
            }
        }
    }
    Item {
        id: place
        anchors.fill: parent
        anchors.topMargin: tabs.height + Theme.gap
        Component.onCompleted: {
            for (let i = 0; i < children.length; ++i) {
                const number = i;
                children[i].visible = Qt.binding(() => container.current === number);
            }
        }
    }
}
