import QtQuick
import shell

// What is new in the closed chat, for a moment, beside its button. News are grey.
Item {
    id: bubble

    property var line: ({})

    readonly property bool isSeen: line.type !== undefined
    // It shrinks with what it said last.
    property var said: ({})
    readonly property bool isNews: said.type === 2

    onLineChanged: {
        if (line.type === undefined)  // isSeen may not know it yet
            return;
        said = line;
        pop.restart();
    }

    width: words.x + words.width + 26
    height: Math.max(isNews ? 64 : 92, words.height + 28)
    visible: scale > 0.1
    scale: isSeen ? 1 : 0.1
    transformOrigin: Item.Right
    Behavior on scale {
        NumberAnimation { duration: 120 }
    }
    NumberAnimation {
        id: pop
        target: bubble
        property: "scale"
        from: 0.1
        to: 1
        duration: 220
        easing.type: Easing.OutBack
    }

    Shadow {
        drop: 6
        opacity: 0.35
    }
    Flat {
        anchors.fill: parent
        radius: Math.min(32, height / 2)
        color: bubble.isNews ? "#66739C" : Theme.cream
        line: 0
    }
    UserAvatar {
        id: face
        visible: !bubble.isNews
        userId: bubble.said.userId ?? ""
        userName: bubble.said.name ?? ""
        avatarUrl: bubble.said.avatar ?? ""
        display: 5
        origin: "CHAT"
        size: 66
        framed: false
        x: 12
        anchors.verticalCenter: parent.verticalCenter
    }
    Label {
        id: words
        text: bubble.said.key ? Texts.get(bubble.said.key, ...bubble.said.values) : bubble.said.plain ?? ""
        size: 30
        strong: false
        color: bubble.isNews ? Theme.cream : Theme.ink
        x: bubble.isNews ? 26 : 92
        width: Math.min(implicitWidth, 420)
        wrapMode: Text.Wrap
        maximumLineCount: 3
        anchors.verticalCenter: parent.verticalCenter
    }
}
