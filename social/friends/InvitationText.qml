pragma Singleton
import QtQuick
import shell

// What somebody invites to: `InvitationText.of(invite)`, which has a game, a room and isSeat. The app may know neither.
QtObject {
    function of(invite) {
        const where = [invite.game, invite.room].filter(Boolean).join(" · ");
        if (!where)
            return Texts.get("INVITE_POPUP_TITLE");
        return Texts.get(invite.isSeat ? "INVITATION_TO_SEAT" : "INVITATION_TO", where);
    }
}
