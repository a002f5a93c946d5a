import QtQuick
import engine
import shell
import social

// A seat at a friend's table.
Scene {
    InGameInvitePopupController { id: invite }
    PopupFrame {
        controller: invite
        title: Texts.get(invite.error ? "INVITE_POPUP_SORRY" : "INVITE_POPUP_TITLE")
        closable: true
        leastHeight: 520

        Item {
            width: parent.width
            height: 168
            UserAvatar {
                userId: invite.person.id ?? ""
                userName: invite.person.name ?? ""
                avatarUrl: invite.person.avatar ?? ""
                origin: "FRIENDS"
                size: 168
            }
            Label {
                text: invite.person.name ?? ""
                size: 48
                x: 200
                y: 12
                width: parent.width - x
            }
            Label {
                text: invite.error ? invite.game : [invite.game, Texts.get(invite.isAlly ? "INGAME_INVITE_POPUP_ALLY"
                    : "INGAME_INVITE_POPUP_ENEMY")].filter(Boolean).join(" · ")
                size: 36
                strong: false
                color: Theme.inkSoft
                x: 200
                y: 78
                width: parent.width - x
                wrapMode: Text.WordWrap
            }
        }
        SeatRulesView {
            visible: (!invite.error || invite.canRetry) && rules.length
            rules: invite.rules
            width: parent.width
        }
        Words {
            visible: invite.error
            text: Texts.get(invite.error)
        }
        Choices {
            deny: invite.error && !invite.canRetry ? "" : Texts.get("INVITE_NOT_NOW")
            accept: Texts.get(invite.canRetry ? "INVITE_POPUP_ANY_SEAT" : invite.error ? "CONTINUE" : "JOIN")
        }
    }
}
