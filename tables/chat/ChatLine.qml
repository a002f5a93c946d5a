import QtQuick
import shell

// A line of the chat. `line` is what the controller says of it:
//   text, when                 as it was sent
//   name, userId, avatar       who wrote it
//   type                       0: somebody else; 1: me; 2: news, which have a key and values instead of a text
//   tone                       1: a moderator; 2: a spectator; of news 3: bad ones, 4: good ones, 5: a prize, 6: a shout
//   more, copy                 further news below them; what a touch takes down
Item {
    id: view

    property var line: ({})
    property int number: 0

    readonly property bool isMine: line.type === 1
    readonly property bool isNews: line.type === 2
    readonly property bool isModerators: line.tone === 1
    readonly property bool isOld: time.text.length > 5  // it says the day, too, which needs a line of its own
    readonly property string name: {
        if (isMine)
            return Texts.get("NEW_CHAT_YOU_TEXT");
        const who = line.name ?? "";
        return isModerators ? "(MOD) " + who : line.tone === 2 ? "(" + Texts.get("NEW_CHAT_SPECTATOR_TEXT") + ") " + who : who;
    }

    readonly property bool isLoud: line.tone === 5 || line.tone === 6  // a prize, a shout

    height: isNews ? news.height + (further.text ? further.height : 0) + 8 : plate.height

    Plate {
        visible: view.line.tone === 6
        anchors.fill: parent
        radius: 24
        line: 4
        surface: Surface {
            light: "#1E7F86"
            dark: "#155F70"
            rim: Theme.gold
        }
    }
    Pressable {
        objectName: "BTN_ChatLine"
        visible: view.isNews && view.line.copy
        anchors.fill: parent
        onClicked: select(view.number)
    }
    Label {
        id: further
        readonly property var rows: view.line.more ?? []
        visible: rows.length > 0
        text: rows.map(row => Texts.get(row.key, ...row.values)).join("\n")
        size: 30
        color: Theme.cream
        x: 8
        y: news.y + news.height
        width: parent.width - 16
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
    Icon {
        visible: Boolean(view.line.copy)
        name: "copy"
        line: true
        size: 28
        color: Theme.mist
        x: Math.min(further.x + (further.width + further.contentWidth) / 2 + 10, parent.width - width)
        y: further.y + (further.height - height) / 2
    }
    Label {
        id: news
        visible: view.isNews
        text: !view.isNews ? "" : view.line.key ? Texts.get(view.line.key, ...view.line.values) : view.line.plain
        size: view.isLoud ? 38 : 28
        strong: view.isLoud
        color: view.isLoud ? Theme.chips : view.line.tone === 3 ? Theme.dangerOnNight : view.line.tone === 4 ? Theme.turn : Theme.mist
        x: 8
        y: 4
        width: parent.width - 16
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
    Pressable {
        id: plate
        objectName: "BTN_ChatLine"
        visible: !view.isNews
        enabled: !view.isMine
        x: view.isMine ? 0 : 74
        width: parent.width - x
        height: words.height + (view.isOld ? 92 : 62)
        onClicked: select(view.number)
        Plate {
            anchors.fill: parent
            radius: 24
            line: 2
            surface: Surface {
                light: view.isModerators ? "#1E7F86" : view.isMine ? "#4474D4" : "#2C52A8"
                dark: view.isModerators ? "#155F70" : view.isMine ? "#3563C2" : "#24468F"
                rim: view.isModerators ? "#5FD0D6" : view.isMine ? "#7FA6F2" : "#3F66BC"
            }
        }
        Label {
            id: time
            text: view.line.when ?? ""
            size: 28
            strong: false
            color: Theme.mist
            x: parent.width - width - 16
            y: view.isOld ? parent.height - height - 10 : 8
        }
        Label {
            text: view.name
            size: 28
            color: Theme.chips
            x: 18
            y: 8
            width: (view.isOld ? parent.width - 6 : time.x) - x - 10
        }
        ChatText {
            id: words
            message: view.line.text ?? ""
            size: 29
            color: Theme.cream
            x: 18
            y: 44
            width: parent.width - 32
            lineHeight: 0.98
        }
    }
    UserAvatar {
        visible: !view.isNews && !view.isMine
        userId: view.line.userId ?? ""
        userName: view.line.name ?? ""
        avatarUrl: view.line.avatar ?? ""
        display: 5
        origin: "CHAT"
        size: 66
        framed: false
        y: 2
    }
}
