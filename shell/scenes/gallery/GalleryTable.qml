import QtQuick
import shell

Item {
    Repeater {
        model: ["green", "blue", "wine"]
        Felt {
            felt: modelData
            x: Theme.edge + index * 620
            y: 250
            width: 584
            height: 330
        }
    }
    Row {
        x: Theme.edge
        y: Theme.gap
        spacing: Theme.tileGap
        Seat {
            name: "Lucía M."
            chips: "125.400"
            picture: "face1"
            tint: "#E8776A"
            turn: 0.68
        }
        Seat {
            name: "Marco_77"
            chips: "86.200"
            picture: "face2"
            tint: "#57B98B"
            turn: 0.2
        }
        Seat {
            name: "Maximiliane von Hohenstein"
            chips: "1,2 M"
            picture: "face5"
            tint: "#8F6BE0"
            cards: 13
        }
        Avatar {
            picture: "fox"
            tint: "#E2A23C"
        }
        Avatar {
            picture: "face4"
            framed: false
        }
    }
    Column {
        x: 1190
        y: Theme.gap
        spacing: Theme.gap
        ChipBalance { text: "1.250.400" }
        ChipBalance {
            text: "99.999.999.999"
            shop: false
        }
    }
    Pill {
        text: "Tu turno: descarta una carta"
        color: Surfaces.greenFelt.edge
        x: 90
        y: 380
    }
    Pill {
        text: "Wird heruntergeladen"
        icon: "download-simple"
        x: 740
        y: 380
    }

    // A face of each kind, in both decks
    Row {
        x: Theme.edge
        y: 620
        spacing: 14
        Repeater {
            model: [
                "A-heart", "10-spade", "J-diamond", "Q-club", "K-heart",
                "1-coin", "7-cup", "10-sword", "11-baton", "12-coin"
            ]
            PlayingCard {
                face: modelData
                width: 130
                rotation: index - 4
            }
        }
        PlayingCard { width: 130 }
        PlayingCard {
            rank: "9"
            suit: "heart"
            width: 130
            lit: true
        }
    }
    Row {
        x: 1600
        y: 24
        spacing: 14
        PlayingCard {
            id: turned
            objectName: "CRD_Turned"
            rank: "Q"
            suit: "heart"
            faceUp: false
            width: 130
            TapHandler { onTapped: turned.faceUp = !turned.faceUp }
        }
        PlayingCard {
            faceUp: false
            plain: true
            width: 130
        }
    }
}
