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

        // Who only asks for friendship covers nothing that is offered below the bar.
        readonly property int margin: invite.isRequest ? 14 : 28
        readonly property int face: invite.isRequest ? 84 : 116
        readonly property real rest: scene.width - width - Math.max(18, Fit.right) - (invite.isBesideChat ? 460 : 0)

        width: 700
        height: column.height + 2 * margin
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
            y: bubble.margin - 4
            width: parent.width - 56
            spacing: 20

            Item {
                visible: !invite.megabytes
                width: parent.width
                height: bubble.face
                UserAvatar {
                    userId: invite.person.id ?? ""
                    userName: invite.person.name ?? ""
                    avatarUrl: invite.person.avatar ?? ""
                    origin: "FRIENDS"
                    size: bubble.face
                }
                Label {
                    text: invite.person.name ?? ""
                    size: invite.isRequest ? 36 : 42
                    x: bubble.face + 24
                    y: invite.isRequest ? 0 : 10
                    width: (invite.isRequest ? answers.x - 20 : parent.width) - x
                }
                Label {
                    text: {
                        if (invite.isRequest)
                            return Texts.get("FRIEND_REQUEST");
                        const where = [invite.game, invite.room].filter(Boolean).join(" · ");
                        return Texts.get(invite.isSeat ? "INVITATION_TO_SEAT" : "INVITATION_TO", where);
                    }
                    size: invite.isRequest ? 28 : 31
                    strong: false
                    color: Theme.mist
                    x: bubble.face + 24
                    y: invite.isRequest ? 44 : 62
                    width: (invite.isRequest ? answers.x - 20 : parent.width) - x
                }
                Row {
                    id: answers
                    visible: invite.isRequest
                    spacing: 16
                    anchors.right: parent.right
                    RoundDeed {
                        objectName: visible ? "BTN_DeclineInvite" : ""
                        icon: "x"
                        kind: "no"
                        size: bubble.face
                    }
                    RoundDeed {
                        objectName: visible ? "BTN_AcceptInvite" : ""
                        icon: "check"
                        kind: "yes"
                        size: bubble.face
                    }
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
                visible: !invite.megabytes && !invite.isRequest
                spacing: 20
                QuietButton {
                    objectName: visible ? "BTN_DeclineInvite" : ""
                    text: Texts.get("INVITE_NOT_NOW")
                    size: 36
                    width: (column.width - parent.spacing) / 2
                    height: Theme.control
                }
                PrimaryButton {
                    objectName: visible ? "BTN_AcceptInvite" : ""
                    text: Texts.get("JOIN")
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
