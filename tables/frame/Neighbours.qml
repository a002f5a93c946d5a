import QtQuick
import shell

// Many players in a column at the left edge, where a ring of seats would leave no room for the board: seats as
// TableSeat.qml has them, of which these show name, points, color (of their chips) and won. More than fit are scrolled;
// whoever takes another's place slides in.
Flickable {
    id: column

    property var seats: []
    property int rowHeight: 86
    property string restedOn  // whose row a mouse rests on: their id

    width: 296
    contentHeight: rows.height
    boundsBehavior: Flickable.StopAtBounds
    interactive: contentHeight > height
    clip: interactive

    Column {
        id: rows
        Repeater {
            model: column.seats.length
            Pressable {
                id: row
                required property int index
                readonly property var seat: column.seats[index] ?? {}
                readonly property bool hasWon: seat.won > 0

                readonly property string who: seat.id ?? ""

                objectName: "SEAT_" + seat.position
                onWhoChanged: slideIn.restart()
                NumberAnimation on x {
                    id: slideIn
                    running: false
                    from: -300
                    to: 0
                    duration: 250
                    easing.type: Easing.OutQuad
                }
                visible: Boolean(seat.id)
                width: 284
                height: column.rowHeight - 6
                Plate {
                    anchors.fill: parent
                    radius: 28
                    lip: 4
                    line: Theme.rim
                    surface: Surface {
                        light: row.hasWon ? "#2FA36F" : "#2C52A8"
                        dark: row.hasWon ? "#146B47" : "#17326F"
                        rim: row.hasWon ? Theme.turn : Theme.line
                        edge: Theme.hollow
                    }
                }
                Face {
                    x: 8
                    y: 5
                    size: parent.height - 14
                    face: row.seat
                    framed: false
                }
                Ring {
                    visible: Boolean(row.seat.color)
                    x: 10
                    y: 7
                    width: parent.height - 18
                    height: width
                    thickness: 6
                    color: row.seat.color ? row.seat.color : "white"
                }
                Label {
                    text: row.seat.name ?? ""
                    size: 28
                    color: Theme.cream
                    x: parent.height + 4
                    y: 4
                    width: parent.width - x - 16
                }
                Row {
                    visible: row.hasWon || row.seat.points !== undefined
                    x: parent.height + 2
                    y: 36
                    spacing: 6
                    Picture {
                        name: "chip-gold"
                        size: 30
                        anchors.verticalCenter: parent.verticalCenter
                    }
                    Label {
                        text: row.hasWon ? "+ " + Texts.amount(row.seat.won) : Texts.amount(row.seat.points ?? 0)
                        size: 28
                        color: Theme.chips
                    }
                }
                HoverHandler {
                    onHoveredChanged: column.restedOn = hovered ? row.seat.id ?? "" : column.restedOn === row.seat.id ? "" : column.restedOn
                }
                FocusRing {
                    control: row
                    radius: 34
                }
            }
        }
    }
}
