import QtQuick
import engine
import shell
import portal
import social

// Hangs from the friends button, over whatever is open, and takes no touch from what lies beside it. It is flat, so that
// what is offered below the bar can still be read and touched.
Scene {
    id: scene

    level: Levels.blocker

    ReceiveInvitePopupController { id: invite }

    Item {
        id: bubble
        objectName: "Bubble"

        readonly property real rest: scene.width - width - Math.max(18, Fit.right) - (invite.isBesideChat ? 460 : 0)

        width: 780
        height: column.height + 28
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
            y: 10
            width: parent.width - 56
            spacing: 12

            Item {
                visible: !invite.megabytes
                width: parent.width
                height: 84
                UserAvatar {
                    id: face
                    userId: invite.person.id ?? ""
                    userName: invite.person.name ?? ""
                    avatarUrl: invite.person.avatar ?? ""
                    origin: "FRIENDS"
                    size: parent.height
                }
                Column {
                    anchors.left: face.right
                    anchors.leftMargin: 24
                    anchors.right: answers.left
                    anchors.rightMargin: 20
                    Label {
                        text: invite.person.name ?? ""
                        size: 36
                        width: parent.width
                    }
                    Label {
                        text: invite.isRequest ? Texts.get("FRIEND_REQUEST") : InvitationText.of(invite)
                        size: 28
                        strong: false
                        color: Theme.mist
                        width: parent.width
                    }
                }
                Row {
                    id: answers
                    spacing: 16
                    anchors.right: parent.right
                    RoundDeed {
                        objectName: visible ? "BTN_DeclineInvite" : ""
                        icon: "x"
                        kind: "no"
                        size: face.size
                        Aiming {}
                    }
                    RoundDeed {
                        objectName: visible ? "BTN_AcceptInvite" : ""
                        icon: "check"
                        kind: "yes"
                        size: face.size
                        Aiming {}
                    }
                }
            }
            Flow {
                visible: invite.isSeat && !invite.megabytes
                width: parent.width
                spacing: 28
                Label {
                    text: {
                        const side = Texts.get(invite.isAlly ? "INGAME_INVITE_POPUP_ALLY" : "INGAME_INVITE_POPUP_ENEMY");
                        return side.charAt(0).toUpperCase() + side.slice(1);
                    }
                    size: 28
                    color: Theme.chips
                }
                Repeater {
                    model: invite.rules
                    Row {
                        id: rule
                        required property var modelData
                        readonly property bool isBet: modelData.sign === "chip-gold"
                        spacing: 8
                        Picture {
                            visible: rule.isBet
                            name: rule.isBet ? "chip-gold" : ""
                            size: 34
                        }
                        Icon {
                            visible: !rule.isBet
                            name: rule.isBet ? "" : rule.modelData.sign
                            size: 32
                            color: Theme.mist
                        }
                        Label {
                            text: rule.modelData.text
                            size: 28
                        }
                    }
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
