import QtQuick
import shell
import social

// Asks for friendship; who has it can end it.
Item {
    id: choice

    required property PlayerController player

    GameButton {
        objectName: "BTN_AddFriend"
        visible: !choice.player.isFriend
        enabled: !choice.player.isAsked
        busy: choice.player.isAsking
        text: Texts.get(choice.player.isAsked ? "FRIEND_ASKED" : "ADD_FRIEND")
        icon: choice.player.isAsked ? "" : "user-plus"
        rank: "primary"
        anchors.fill: parent
    }
    GameButton {
        objectName: "BTN_RemoveFriend"
        visible: choice.player.isFriend
        text: Texts.get("LOBBY_REMOVE_FRIEND")
        rank: "quiet"
        anchors.fill: parent
    }
}
