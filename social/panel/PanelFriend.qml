import QtQuick
import shell
import social

// A row of the friends' activity where there is little room: a section's heading, or somebody with what can be done.
Item {
    id: place

    required property int row
    required property var cell

    readonly property bool isFetching: cell.fetches !== undefined
    readonly property bool isAsked: cell.section === 2 || cell.section === 4 || (isFetching && cell.percent < 0)
    readonly property string line: {
        if (isFetching)
            return cell.percent < 0 ? Texts.get("FRIEND_GAME_FETCH", cell.megabytes) : cell.percent + "%";
        if (cell.section === 2)
            return Texts.get("FRIEND_REQUEST");
        if (cell.section === 3)
            return Texts.get("FRIEND_REQUEST_WAITS");
        return cell.game ? cell.game : cell.presence ? Texts.get("INVITE_IN_LOBBY") : "";
    }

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
        active: !place.cell.isHeader
        sourceComponent: Item {
            Plate {
                anchors.fill: parent
                radius: 28
                lip: 5
                line: place.isAsked ? 4 : 2
                surface: place.isAsked ? People.bright : People.plain
            }
            UserAvatar {
                userId: place.cell.id ?? ""
                userName: place.cell.name ?? ""
                avatarUrl: place.cell.avatar ?? ""
                display: 5
                origin: "FRIENDS"
                size: 76
                framed: false
                x: 12
                y: 15
            }
            Flat {
                visible: place.cell.presence ?? false
                width: 26
                height: width
                x: 66
                y: 66
                color: place.cell.presence === "playing" ? Theme.gold : Theme.turn
                line: 4
                borderColor: Theme.night
            }
            Label {
                text: place.isFetching ? place.cell.fetches : place.cell.name ?? ""
                size: 32
                x: 100
                y: place.line ? 14 : 32
                width: deeds.x - x - 10
            }
            Label {
                text: place.line
                size: 28
                strong: false
                color: Theme.mist
                x: 100
                y: 58
                width: deeds.x - x - 10
            }
            Row {
                id: deeds
                spacing: 4
                x: parent.width - width - 10
                anchors.verticalCenter: parent.verticalCenter
                anchors.verticalCenterOffset: -3
                RoundDeed {
                    objectName: "BTN_DeclineFriend"
                    visible: place.isAsked
                    icon: "x"
                    kind: "no"
                    size: 64
                    onClicked: select(place.row)
                }
                RoundDeed {
                    objectName: "BTN_AcceptFriend"
                    visible: place.isAsked
                    icon: "check"
                    kind: "yes"
                    size: 64
                    onClicked: select(place.row)
                }
                RoundDeed {
                    objectName: "BTN_InviteToGame"
                    visible: !place.isAsked && place.cell.invite !== undefined
                    enabled: place.cell.canInvite ?? false
                    icon: "paper-plane-tilt"
                    size: 64
                    onClicked: select(place.row)
                }
                RoundDeed {
                    objectName: "BTN_JoinFriend"
                    visible: !place.isAsked && !place.isFetching && place.cell.join !== undefined
                    icon: "play"
                    kind: place.cell.isFirst ? "on" : ""
                    size: 64
                    onClicked: select(place.row)
                }
            }
        }
    }
}
