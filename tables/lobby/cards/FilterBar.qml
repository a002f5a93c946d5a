import QtQuick
import engine
import shell
import tables

// Narrows the rooms that are shown. The question mark tells what each sign means, three at a time.
Row {
    id: bar

    required property RoomCardsController controller
    property int page: 0

    readonly property var filters: controller.filters
    readonly property int pages: Math.ceil(filters.length / 3)

    spacing: 16

    Repeater {
        model: bar.filters.length
        Pressable {
            id: filter
            required property int index
            readonly property var one: bar.filters[index] ?? ({})
            objectName: "BTN_Filter"
            width: one.icon ? 84 : name.implicitWidth + 48
            height: 84
            onClicked: select(index)
            Plate {
                anchors.fill: parent
                surface: filter.one.isOn ? Surfaces.primary : Surfaces.tool
                radius: 28
                lip: 6
                line: 3
                sink: filter.sink
            }
            Icon {
                visible: name
                name: filter.one.icon ?? ""
                size: 48
                color: filter.one.isOn ? Theme.ink : Theme.cream
                anchors.centerIn: parent
            }
            Label {
                id: name
                visible: !filter.one.icon
                text: Texts.get(filter.one.description ?? "")
                size: 30
                color: filter.one.isOn ? Theme.ink : Theme.cream
                anchors.centerIn: parent
            }
        }
    }
    Pressable {  // the slider beside it
        id: chips
        objectName: "BTN_Access"
        visible: bar.controller.levels.length > 1
        width: 84
        height: 84
        Plate {
            anchors.fill: parent
            surface: bar.controller.level >= 0 ? Surfaces.primary : Surfaces.tool
            radius: 28
            lip: 6
            line: 3
            sink: chips.sink
        }
        Picture {
            name: "chip-gold"
            size: 52
            anchors.centerIn: parent
        }
    }
    IconButton {
        objectName: "BTN_Order"
        visible: !bar.controller.levels.length
        icon: bar.controller.isAscending ? "sort-ascending" : "sort-descending"
        width: 84
        height: 84
    }
    IconButton {
        id: question
        objectName: "BTN_Help"
        icon: "question"
        width: 84
        height: 84
        onClicked: {
            bar.page = 0;
            help.visible = true;
        }
    }
    CloseArea {
        id: help
        objectName: "BTN_CloseHelp"
        parent: bar.parent
        anchors.fill: parent
        z: 2
        visible: false
        onClicked: visible = false
        Panel {
            width: 620
            height: 470
            x: bar.x + question.x + question.width - width
            y: bar.y + bar.height + 16
            MouseArea { anchors.fill: parent }  // a touch on it is not one beside it
            Column {
                x: 40
                y: 36
                spacing: 22
                Repeater {
                    model: bar.filters.slice(bar.page * 3, bar.page * 3 + 3)
                    Row {
                        required property var modelData
                        spacing: 20
                        Icon {
                            name: parent.modelData.icon || "funnel-simple"
                            size: 64
                            color: parent.modelData.isOn ? Theme.sky : Theme.inkSoft
                        }
                        Label {
                            text: Texts.get(parent.modelData.description)
                            width: 450
                            anchors.verticalCenter: parent.verticalCenter
                        }
                    }
                }
            }
            IconButton {
                visible: bar.page > 0
                icon: "caret-left"
                x: 40
                y: 330
                onClicked: --bar.page
            }
            IconButton {
                visible: bar.page + 1 < bar.pages
                icon: "caret-right"
                x: 484
                y: 330
                onClicked: ++bar.page
            }
        }
    }
    Item {  // the least chips that a room takes
        visible: bar.controller.level >= 0
        width: 560
        height: 84
        Label {
            text: Texts.get("FILTER_ACCESS", Texts.amount(bar.controller.levels[bar.controller.level] ?? 0))
            size: 32
            color: Theme.chips
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Control {
            id: slider
            readonly property int last: bar.controller.levels.length - 1
            readonly property real step: (width - 60) / Math.max(1, last)
            objectName: "SLD_Access"
            y: 40
            width: parent.width
            height: 44
            Flat {
                y: 10
                width: parent.width
                height: 28
                color: Theme.hollow
                line: 3
            }
            Picture {
                name: "chip-gold"
                size: 60
                x: bar.controller.level * slider.step
                y: -6
            }
            MouseArea {
                anchors.fill: parent
                anchors.margins: -12
                function follow(at: real) {
                    const level = Math.max(0, Math.min(slider.last, Math.round((at - 42) / slider.step)));
                    if (level !== bar.controller.level)
                        slider.select(level);
                }
                onPressed: mouse => follow(mouse.x)
                onPositionChanged: mouse => follow(mouse.x)
            }
        }
    }
}
