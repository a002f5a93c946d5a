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
        spacing: Theme.inside
        scale: Math.min(1, container.width / implicitWidth)  // long words
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            model: container.titles
            Tab {
                objectName: "TAB_" + index
                visible: !container.hidden.includes(index)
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
