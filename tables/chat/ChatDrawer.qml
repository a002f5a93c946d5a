import QtQuick
import engine
import shell
import tables

// The drawer's inside: tabs, then lines or people, then the field. With a phone's keyboard up, only the last lines and
// the field have room above it.
Item {
    id: drawer

    required property ChatController chat
    required property ChatBanMessageComponent ban

    readonly property bool isTight: Fit.keyboardHeight > 0
    property int roomWidth: 424
    readonly property var titles: ({
        TABLE_CHAT: Texts.get("CHAT_TABLE"),
        PRIVATE_CHAT: Texts.get("CHAT_PRIVATE"),
        ROOM_CHAT: Texts.get("CHAT_ROOM"),
        PLAYERS: Texts.get("CHAT_PLAYERS")
    })
    readonly property bool hasLines: !chat.isChoosing && !chat.page
    readonly property bool mayWrite: hasLines && !chat.isAsked
    property bool isStanding: false  // from the start: nobody has asked for it
    readonly property bool isOffered: visible && chat.isOut && mayWrite && !chat.isBanned && (!isStanding || chat.partner)

    onMayWriteChanged: if (!mayWrite && field.isWriting) forceActiveFocus()
    onIsOfferedChanged: if (isOffered) field.offer()

    Shadow {
        drop: 0
        opacity: 0.9
    }
    Plate {
        width: parent.width + 60
        height: parent.height
        radius: 40
        line: 4
        surface: Surfaces.night
    }
    MouseArea {  // what lies below takes no touch, and shows no tip
        anchors.fill: parent
        hoverEnabled: true
    }

    Row {
        id: tabs
        visible: !drawer.isTight && !drawer.chat.partner
        x: 18
        y: 24
        spacing: 8

        // All are as wide, unless a long title needs more than its part.
        readonly property int count: Math.max(1, drawer.chat.tabs.length)
        readonly property real part: (drawer.roomWidth - spacing * (count - 1)) / count
        readonly property var wishes: Array.from({ length: count }, (_, i) => titles.count > i ? titles.itemAt(i)?.implicitWidth ?? 0 : 0)
        readonly property real share: part * count / wishes.reduce((sum, wish) => sum + wish, 1)
        readonly property bool isEven: Math.max(...wishes) - Theme.gap <= part

        Repeater {
            id: titles
            model: drawer.chat.tabs.length
            Tab {
                id: tab
                required property int index
                readonly property var of: drawer.chat.tabs[index] ?? {}
                objectName: "TAB_Chat"
                text: drawer.titles[of.id] ?? ""
                current: index === drawer.chat.tab
                width: tabs.isEven ? tabs.part : implicitWidth * tabs.share
                height: 84
                onClicked: select(index)
                Badge {
                    text: !tab.of.unread ? "" : tab.of.unread < 99 ? tab.of.unread : "+99"
                    size: 24
                    anchors.right: parent.right
                    anchors.rightMargin: -6
                    anchors.verticalCenter: parent.top
                    anchors.verticalCenterOffset: 6
                }
            }
        }
    }
    Row {
        visible: !drawer.isTight && drawer.chat.partner
        x: 18
        y: 18
        spacing: 18
        IconButton {
            objectName: "BTN_ChatBack"
            icon: "caret-left"
        }
        Label {
            text: drawer.chat.partner
            size: 40
            width: drawer.roomWidth - (drawer.chat.canClose ? 246 : 124)
            anchors.verticalCenter: parent.verticalCenter
        }
        IconButton {
            objectName: "BTN_ChatClose"
            visible: drawer.chat.canClose
            icon: "x"
            lineIcon: true
        }
    }
    Column {  // a stranger's first words wait
        visible: drawer.chat.isAsked
        x: 18
        width: drawer.roomWidth
        y: 300
        spacing: Theme.gap
        UserAvatar {
            userId: drawer.chat.partnerId
            userName: drawer.chat.partner
            avatarUrl: drawer.chat.partnerAvatar
            size: 160
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Label {
            text: Texts.get("CHAT_WANTS_PRIVATE", drawer.chat.partner)
            size: 36
            width: parent.width
            wrapMode: Text.Wrap
            horizontalAlignment: Text.AlignHCenter
        }
        PrimaryButton {
            objectName: "BTN_ChatAllow"
            text: Texts.get("CHAT_ALLOW")
            width: parent.width
        }
        QuietButton {
            objectName: "BTN_ChatIgnore"
            text: Texts.get("CHAT_IGNORE")
            width: parent.width
        }
    }

    Item {
        id: inside
        x: 18
        y: drawer.isTight ? 16 : 126
        width: drawer.roomWidth
        height: (drawer.mayWrite ? bottom.y - 12 : drawer.height - 16) - y

        Flickable {
            id: list
            objectName: "LST_Lines"
            property bool isAtEnd: true  // and stays there when more is said

            function look() {
                isAtEnd = contentY >= contentHeight - height - 20;
            }
            function toEnd() {
                contentY = Math.max(0, contentHeight - height);
            }
            visible: drawer.mayWrite
            anchors.fill: parent
            contentHeight: Math.max(height, column.height)
            clip: true
            boundsBehavior: Flickable.DragOverBounds
            onContentYChanged: if (moving) look()
            onMovementEnded: look()
            onContentHeightChanged: if (isAtEnd) toEnd()
            onHeightChanged: if (isAtEnd) toEnd()
            onVisibleChanged: {
                isAtEnd = true;
                toEnd();
            }
            Column {
                id: column
                readonly property var lines: drawer.chat.lines
                y: list.contentHeight - height
                width: parent.width
                spacing: 14
                Repeater {
                    model: column.lines.length  // a number: a list would make all lines anew at each change
                    ChatLine {
                        required property int index
                        line: column.lines[index] ?? {}
                        number: column.lines.length - 1 - index  // from the newest
                        width: column.width
                    }
                }
            }
        }
        Label {
            visible: drawer.mayWrite && drawer.chat.lines.length === 0
            text: Texts.get("CHAT_EMPTY")
            strong: false
            color: Theme.mist
            width: parent.width - 40
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
            anchors.centerIn: parent
        }
        ScrollList {
            visible: drawer.chat.isChoosing
            anchors.fill: parent
            rows: drawer.chat.people
            cellSize: 108
            delegate: ChatPerson {}
        }
        Label {
            visible: drawer.chat.isChoosing && drawer.chat.people.count === 0
            text: Texts.get(drawer.chat.isBeside ? "PRIVATE_CHAT_CHOOSE" : drawer.chat.hasPrivateChats ? "PRIVATE_CHAT_NOBODY" : "PRIVATE_CHAT_UNAVAILABLE")
            strong: false
            color: Theme.mist
            width: parent.width - 40
            wrapMode: Text.WordWrap
            horizontalAlignment: Text.AlignHCenter
            anchors.centerIn: parent
        }
        Loader {
            anchors.fill: parent
            active: drawer.chat.page
            source: drawer.chat.page
        }
    }

    Item {
        id: bottom
        visible: drawer.mayWrite
        x: 16
        y: drawer.height - height - 16
        width: drawer.roomWidth + 4
        height: Theme.control

        Field {
            id: field
            objectName: "INP_Writer"
            hint: Texts.get("CHAT_WRITE")
            text: drawer.chat.draft
            maximumLength: 300
            enabled: !drawer.chat.isBanned
            width: parent.width - 106
            onIsWritingChanged: toggle(isWriting)
            onTextChanged: if (drawer.chat.isPicking && !emojis.isAdding) smiley.press()  // whoever types needs them no more
        }
        IconButton {
            id: smiley
            objectName: "BTN_ChatEmoji"
            icon: drawer.chat.isPicking ? "keyboard" : "smiley"
            enabled: !drawer.chat.isBanned
            x: parent.width - width
        }
        Plate {  // why there is nothing to write in
            visible: drawer.ban.isShown
            anchors.fill: parent
            radius: Theme.gap
            line: 4
            surface: Surface {
                light: "#7A2745"
                dark: "#5A1B38"
                rim: Theme.danger
            }
            Column {
                anchors.centerIn: parent
                Label {
                    text: Texts.get("CHAT_BAN_UNDEFINED_MESSAGE")
                    size: 28
                    width: bottom.width - 32
                    horizontalAlignment: Text.AlignHCenter
                }
                Label {
                    visible: text
                    text: drawer.ban.timeLeft
                    size: 30
                    color: Theme.chips
                    width: bottom.width - 32
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
    }
    ChatEmojis {
        id: emojis
        property bool isAdding: false
        emojis: drawer.chat.emojis
        isOpen: drawer.chat.isPicking && drawer.mayWrite
        x: 16
        y: bottom.y - height - 24
        width: bottom.width
        onPicked: letter => {
            isAdding = true;
            field.insert(letter);
            isAdding = false;
        }
    }
}
