import QtQuick
import shell
import tables

// What can be done with somebody who sits at a table. A touch beside it closes it.
Panel {
    id: menu

    required property AvatarOptionsController controller
    property bool isShort: false  // neither ends a friendship nor blocks anybody
    readonly property var player: controller.player

    readonly property var actions: {
        const list = [];
        if (controller.isFriend)
            list.push(["BTN_RemoveFriend", Texts.get("LOBBY_REMOVE_FRIEND")]);
        else if (controller.isBlackListed)
            list.push(["BTN_RemoveBlackList", Texts.get("LOBBY_REMOVE_BLACKLIST")]);
        else
            list.push(["BTN_AddFriend", Texts.get("ADD_FRIEND")], ["BTN_AddBlackList", Texts.get("ADD_TO_BLACKLIST")]);
        if (isShort && list[0][0] !== "BTN_AddFriend")
            list.pop();
        else if (isShort)
            list.length = 1;
        list.push(["BTN_ViewProfile", Texts.get("PROFILE")]);
        if (!controller.isBlackListed)
            list.push(["BTN_PrivateChat", Texts.get("CHAT")]);
        list.push(["BTN_Like", Texts.get("LIKE_PLAYER")], ["BTN_Dislike", Texts.get("DISLIKE_PLAYER")]);
        return list;
    }

    width: 620
    height: 230 + actions.length * 112

    MouseArea { anchors.fill: parent }
    Face {
        face: menu.player
        size: 120
        x: 40
        y: 32
    }
    Label {
        text: menu.player.name ?? ""
        size: 44
        x: 184
        y: 60
        width: parent.width - 224
    }
    Column {
        x: 40
        y: 176
        spacing: 12
        Repeater {
            model: menu.actions
            GameButton {
                required property var modelData
                objectName: modelData[0]
                rank: "quiet"
                text: modelData[1]
                width: 540
                height: 100
            }
        }
    }
}
