import QtQuick
import shell
import tables

// What can be done with somebody who sits at a table, on a card like the players' sheet. A touch beside it closes it.
Item {
    id: menu

    required property AvatarOptionsController controller
    property bool isShort: false  // neither ends a friendship nor blocks anybody
    property real tailY: -1       // points at the face that was touched; nowhere if below 0
    property bool isLeft: false   // of that face
    readonly property var player: controller.player

    readonly property var tools: {
        const list = [["BTN_ViewProfile", "user", "PROFILE"]];
        if (!controller.isBlackListed)
            list.push(["BTN_PrivateChat", "envelope-simple", "CHAT"]);
        if (!isShort && controller.isFriend)
            list.push(["BTN_RemoveFriend", "user-minus", "LOBBY_REMOVE_FRIEND"]);
        else if (!isShort && controller.isBlackListed)
            list.push(["BTN_RemoveBlackList", "prohibit", "LOBBY_REMOVE_BLACKLIST"]);
        else if (!isShort)
            list.push(["BTN_AddBlackList", "prohibit", "ADD_TO_BLACKLIST"]);
        list.push(["BTN_Like", "thumbs-up", "LIKE_PLAYER"], ["BTN_Dislike", "thumbs-down", "DISLIKE_PLAYER"]);
        return list;
    }

    width: 692
    height: friend.visible ? 594 : 464

    MouseArea { anchors.fill: parent }
    Shadow {
        drop: 14
        opacity: 0.8
    }
    Picture {
        visible: menu.tailY >= 0
        name: "side-tail"
        width: 34
        height: 68
        mirror: !menu.isLeft
        x: menu.isLeft ? parent.width - 5 : -29
        y: Math.max(40, Math.min(menu.height - 108, menu.tailY - 34))
    }
    Plate {
        anchors.fill: parent
        radius: Theme.panelRadius
        lip: Theme.panelLip
        line: 4
        surface: Surfaces.night
    }
    Face {
        face: menu.player
        size: 208
        x: 28
        y: 28
    }
    Label {
        text: menu.player.name ?? ""
        size: 48
        raised: true
        x: 262
        y: 96
        width: 400
    }
    PrimaryButton {
        id: friend
        objectName: "BTN_AddFriend"
        visible: !menu.controller.isFriend && !menu.controller.isBlackListed
        text: Texts.get("ADD_FRIEND")
        icon: "user-plus"
        x: 32
        y: 262
        width: parent.width - 64
    }
    Row {
        id: deeds
        y: friend.visible ? 400 : 270
        width: parent.width - 32
        x: 16
        Repeater {
            model: menu.tools
            Item {
                id: deed
                required property var modelData
                width: deeds.width / menu.tools.length
                height: 170
                IconButton {
                    objectName: deed.modelData[0]
                    icon: deed.modelData[1]
                    width: 96
                    height: 96
                    anchors.horizontalCenter: parent.horizontalCenter
                }
                Label {
                    text: Texts.get(deed.modelData[2])
                    size: 26
                    y: 102
                    width: parent.width - 8
                    height: 64
                    x: 4
                    wrapMode: Text.WordWrap
                    maximumLineCount: 2
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
    }
}
