import QtQuick
import shell
import social

// A row of the friends' activity: a section's heading, or somebody with what can be done.
Item {
    id: place

    required property int row
    required property var cell

    readonly property string line: {
        if (cell.isHeader)
            return "";
        if (cell.section === 2)
            return Texts.get("FRIEND_REQUEST");
        if (cell.section === 3)
            return Texts.get("FRIEND_REQUEST_WAITS");
        if (cell.section === 4)
            return InvitationText.of(cell);
        const where = [cell.game, cell.room].filter(Boolean).join(" · ");
        if (where)
            return where;
        return cell.presence ? Texts.get("INVITE_IN_LOBBY") : "";
    }
    readonly property bool isAsked: cell.section === 2 || cell.section === 4
    readonly property bool isFetching: cell.fetches !== undefined

    Loader {
        anchors.fill: parent
        active: place.cell.isHeader
        sourceComponent: SectionHead {
            row: place.row
            cell: place.cell
        }
    }
    Loader {
        anchors.fill: parent
        active: !place.cell.isHeader && !place.isFetching
        sourceComponent: PersonRow {
            userId: place.cell.id ?? ""
            name: place.cell.name ?? ""
            avatarUrl: place.cell.avatar ?? ""
            line: place.line
            presence: place.cell.presence ?? ""
            bright: place.isAsked
            opacity: place.cell.section === 5 ? 0.6 : 1

            RoundDeed {
                objectName: "BTN_DeclineFriend"
                visible: place.isAsked
                icon: "x"
                kind: "no"
                size: 84
                onClicked: select(place.row)
            }
            RoundDeed {
                objectName: "BTN_AcceptFriend"
                visible: place.isAsked
                icon: "check"
                kind: "yes"
                size: 84
                onClicked: select(place.row)
            }
            GameButton {
                objectName: "BTN_InviteToGame"
                visible: place.cell.invite !== undefined
                enabled: place.cell.canInvite ?? false
                text: Texts.get(place.cell.invite ?? "")
                rank: "secondary"
                size: 32
                width: place.cell.join ? 180 : 214
                height: 88
                onClicked: select(place.row)
            }
            GameButton {
                objectName: "BTN_JoinFriend"
                visible: place.cell.join !== undefined
                text: Texts.get(place.cell.join ?? "")
                rank: place.cell.isFirst ? "primary" : "secondary"
                size: 34
                width: place.cell.invite ? 180 : 214
                height: 88
                onClicked: select(place.row)
            }
        }
    }
    Loader {
        anchors.fill: parent
        active: place.isFetching
        sourceComponent: GameFetch {
            game: place.cell.fetches
            megabytes: place.cell.megabytes
            percent: place.cell.percent
            row: place.row
        }
    }
}
