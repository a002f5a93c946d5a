import QtQuick
import shell
import jogodobicho

// A bet in the list: up to five animals or a number's digits, the stake, and what it has won.
Plate {
    id: row

    property var bet: ({})
    readonly property bool hasWon: bet.prize > 0

    height: 84
    radius: 26
    lip: 4
    line: bet.isFilling ? 5 : 3
    surface: Surface {
        light: row.hasWon ? "#2FA36F" : "#2C52A8"
        dark: row.hasWon ? "#146B47" : "#17326F"
        rim: row.bet.isFilling ? Theme.gold : row.hasWon ? Theme.turn : Theme.line
        edge: Theme.hollow
    }

    Row {
        x: 14
        y: 11
        spacing: 5
        Repeater {
            model: row.bet.slots ?? 0
            Flat {
                id: slot
                required property int index
                readonly property int animal: (row.bet.animals ?? [])[index] ?? 0
                width: 58
                height: 58
                radius: 16
                color: Theme.hollow
                line: 0
                AnimalPicture {
                    visible: slot.animal > 0
                    animal: slot.animal
                    size: 52
                    anchors.centerIn: parent
                }
                Label {
                    text: (row.bet.digits ?? [])[slot.index] ?? ""
                    size: 38
                    color: Theme.cream
                    anchors.centerIn: parent
                }
            }
        }
    }
    Label {
        visible: !row.bet.isPending
        text: row.hasWon ? "+" + Texts.amount(row.bet.prize) : row.bet.stake > 0 ? Texts.amount(row.bet.stake) : ""
        size: 32
        color: Theme.chips
        x: 330
        y: 18
        width: parent.width - x - 18
        horizontalAlignment: Text.AlignRight
    }
    Spinner {
        visible: row.bet.isPending ?? false
        size: 44
        x: parent.width - 64
        y: 18
    }
}
