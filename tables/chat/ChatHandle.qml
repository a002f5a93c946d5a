import QtQuick
import shell

// The room's chat while its drawer is closed: where it is, what was said last, and how much is unread.
Pressable {
    id: handle

    property string title
    property var line: ({})
    property int unread: 0

    readonly property bool isNews: line.type === 2
    readonly property string news: !isNews ? "" : line.key ? Texts.get(line.key, ...line.values) : line.plain
    readonly property string said: news ? news : !line.text ? "" : (line.type === 1 ? Texts.get("NEW_CHAT_YOU_TEXT") : line.name) + ": " + line.plain

    objectName: "BTN_ShowChat"
    height: Theme.control

    Plate {
        anchors.fill: parent
        radius: Theme.buttonRadius
        lip: 6
        line: Theme.rim
        sink: handle.sink
        surface: Surfaces.tool
    }
    Icon {
        name: "chat-circle-dots"
        size: 52
        x: 20
        y: 18
    }
    Label {
        text: handle.title
        size: 30
        x: 88
        y: handle.said ? 12 : 28
        width: parent.width - x - 24
    }
    Label {
        text: handle.said.replace(/\n/g, " ")
        size: 28
        strong: false
        color: Theme.mist
        fontSizeMode: Text.FixedSize
        x: 88
        y: 48
        width: parent.width - x - 24
    }
    Badge {
        text: !handle.unread ? "" : handle.unread < 99 ? handle.unread : "+99"
        anchors.right: parent.right
        anchors.rightMargin: -12
        anchors.verticalCenter: parent.top
        anchors.verticalCenterOffset: 8
    }
    FocusRing {
        control: handle
        radius: Theme.buttonRadius + 8
    }
}
