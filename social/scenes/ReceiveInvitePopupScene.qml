import QtQuick
import engine
import shell
import portal
import social

// Hangs from the friends button, over whatever is open, and takes no touch from what lies beside it.
Scene {
    id: scene

    level: Levels.blocker

    ReceiveInvitePopupController { id: invite }

    Item {
        id: bubble
        objectName: "Bubble"

        readonly property real rest: scene.width - width - Math.max(18, Fit.right) - (invite.isBesideChat ? 460 : 0)

        width: 700
        height: column.height + 56
        x: invite.isShown ? rest : scene.width + 20
        y: invite.top
        Behavior on x {
            NumberAnimation {
                duration: 250
                easing.type: Easing.OutCubic
            }
        }

        MouseArea { anchors.fill: parent }
        Shadow { drop: 14 }
        Plate {
            anchors.fill: parent
            radius: Theme.panelRadius
            lip: Theme.panelLip
            line: 4
            surface: Surfaces.night
        }
        Picture {
            visible: invite.tail > bubble.rest + 60
            name: "sheet-tail"
            width: 64
            height: 32
            x: invite.tail - bubble.rest - 32
            y: -28
        }
        Column {
            id: column
            x: 28
            y: 24
            width: parent.width - 56
            spacing: 20

            Item {
                visible: !invite.megabytes
                width: parent.width
                height: 116
                UserAvatar {
                    userId: invite.person.id ?? ""
                    userName: invite.person.name ?? ""
                    avatarUrl: invite.person.avatar ?? ""
                    origin: "FRIENDS"
                    size: 116
                }
                Label {
                    text: invite.person.name ?? ""
                    size: 42
                    x: 140
                    y: 10
                    width: parent.width - x
                }
                Label {
                    text: {
                        if (invite.isRequest)
                            return Texts.get("FRIEND_REQUEST");
                        const where = [invite.game, invite.room].filter(Boolean).join(" · ");
                        return Texts.get(invite.isSeat ? "INVITATION_TO_SEAT" : "INVITATION_TO", where);
                    }
                    size: 31
                    strong: false
                    color: Theme.mist
                    x: 140
                    y: 62
                    width: parent.width - x
                }
            }
            Label {
                visible: invite.isSeat && !invite.megabytes
                text: {
                    const side = Texts.get(invite.isAlly ? "INGAME_INVITE_POPUP_ALLY" : "INGAME_INVITE_POPUP_ENEMY");
                    return side.charAt(0).toUpperCase() + side.slice(1);
                }
                size: 32
                color: Theme.chips
                width: parent.width
            }
            SeatRulesView {
                visible: rules.length && !invite.megabytes
                rules: invite.rules
                width: parent.width
            }
            Row {
                visible: !invite.megabytes
                spacing: 20
                QuietButton {
                    objectName: invite.megabytes ? "" : "BTN_DeclineInvite"
                    text: Texts.get(invite.isRequest ? "NO" : "INVITE_NOT_NOW")
                    size: 36
                    width: (column.width - parent.spacing) / 2
                    height: Theme.control
                }
                PrimaryButton {
                    objectName: invite.megabytes ? "" : "BTN_AcceptInvite"
                    text: Texts.get(invite.isRequest ? "YES" : "JOIN")
                    size: 36
                    width: (column.width - parent.spacing) / 2
                    height: Theme.control
                }
            }
            Loader {
                active: invite.megabytes > 0
                visible: active
                width: parent.width
                sourceComponent: GameFetch {
                    game: invite.game
                    megabytes: invite.megabytes
                    percent: invite.percent
                    acceptName: "BTN_AcceptInvite"
                    declineName: "BTN_DeclineInvite"
                }
            }
        }
    }
}
