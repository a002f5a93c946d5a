import QtQuick
import shell

// A small table with the places around it: how many play, and who with whom.
Item {
    id: seating

    property int seats: 2
    property bool hasTeams: false

    readonly property var spots: ({
        2: [[0, 92], [0, -92]],
        3: [[0, 92], [-158, -20], [158, -20]],
        4: [[0, 92], [-158, 0], [0, -92], [158, 0]]
    })[Math.min(seats, 4)] ?? []
    readonly property var faces: [
        { picture: "face1", tint: "#E8776A" },
        { picture: "face7", tint: "#E2A23C" },
        { picture: "face2", tint: "#57B98B" },
        { picture: "face4", tint: "#3CAFC0" }
    ]

    width: 360
    height: 270

    Picture {
        name: "table-green"
        width: 330
        height: 194
        fillMode: Image.Stretch
        anchors.centerIn: parent
    }
    Repeater {
        model: seating.spots
        Item {
            id: spot
            required property var modelData
            required property int index
            x: seating.width / 2 + modelData[0]
            y: seating.height / 2 + modelData[1]
            Avatar {
                size: 92
                picture: seating.faces[spot.index].picture
                tint: seating.faces[spot.index].tint
                framed: false
                anchors.centerIn: parent
            }
            Ring {
                width: 90
                height: 90
                thickness: 8
                color: spot.index === 0 || (seating.hasTeams && spot.index === 2) ? "#5AA5FF" : "#FF7A6E"
                anchors.centerIn: parent
            }
        }
    }
}
