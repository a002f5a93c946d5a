import QtQuick
import shell
import bingo

// A prize of the match. The next one to be won is gold; a won one is green and tells by whom.
Item {
    id: prize

    property string title
    property string amount
    property int rows: 0        // filled for it: 1, 2 or all 3; 0 for the super bingo
    property string status      // "next", "won" or empty
    property string winner
    property int others: 0      // who share it with the winner
    property string userId
    property bool hasProfile: false  // others who fill the hall have no profile to look at
    property string picture     // where the winner's lies

    width: 240
    height: 108

    Plate {
        anchors.fill: parent
        radius: 26
        lip: 7
        line: prize.status === "next" ? 5 : Theme.rim
        surface: Surface {
            light: prize.status === "next" ? "#FFE58F" : prize.status === "won" ? "#2FA36F" : prize.rows ? "#2C52A8" : "#C7305A"
            dark: prize.status === "next" ? "#FFB42A" : prize.status === "won" ? "#146B47" : prize.rows ? "#17326F" : "#7A1838"
            rim: prize.status === "next" ? "#FFF7DC" : prize.status === "won" ? Theme.turn : prize.rows ? Theme.line : Theme.gold
            edge: prize.status === "next" ? Theme.goldEdge : Theme.hollow
        }
    }
    Column {
        visible: prize.rows > 0
        x: prize.status === "won" ? parent.width - 50 : 18
        y: prize.status === "won" ? 46 : 26
        scale: prize.status === "won" ? 0.72 : 1
        spacing: 5
        Repeater {
            model: 3
            Rectangle {
                required property int index
                width: 34
                height: 13
                radius: 4
                color: index < prize.rows ? (prize.status === "next" ? "#D42B4A" : Theme.gold) : (prize.status === "next" ? Qt.alpha("#7A4306", 0.28) : Qt.alpha("white", 0.18))
            }
        }
    }
    Picture {
        visible: prize.rows === 0
        name: "trophy"
        size: 62
        x: 6
        y: 20
    }
    Loader {
        active: prize.status === "won"
        x: 8
        y: 14
        sourceComponent: UserAvatar {
            userId: prize.userId
            userName: prize.winner
            avatarUrl: prize.picture
            enabled: prize.hasProfile
            size: 72
        }
    }
    Label {
        text: prize.status === "won" ? prize.winner : prize.title
        size: 28
        color: prize.status === "next" ? Theme.ink : Theme.cream
        x: prize.status === "won" ? 88 : 66
        y: 11
        width: parent.width - x - 14 - (sharing.visible ? sharing.width + 6 : 0)
    }
    Label {
        id: sharing
        visible: prize.status === "won" && prize.others > 0
        text: "+" + prize.others
        size: 28
        color: Theme.chips
        x: parent.width - width - 14
        y: 11
    }
    Label {
        text: prize.amount
        size: 38
        raised: prize.status !== "next"
        color: prize.status === "next" ? Theme.ink : Theme.chips
        x: prize.status === "won" ? 88 : 66
        y: 44
        width: parent.width - x - (prize.status === "won" ? 48 : 14)
    }
}
