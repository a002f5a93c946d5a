import QtQuick
import shell

Item {
    BigTile {
        x: Theme.edge
        y: 72
        width: 860
        height: 420
        hue: "coral"
        title: "Bingo"
        note: "90 bolas · 3 salas abiertas"
        action: "Jugar"
        Picture {
            name: "bingo"
            x: 420
            y: -46
            width: 400
            height: 320
        }
    }
    BigTile {
        x: Theme.edge
        y: 540
        width: 860
        height: 380
        hue: "violet"
        title: "Gesellschaftsspiele"
        note: "Karten, Brettspiele und Kasino für alle, die gern zusammensitzen"
        action: "Alle anzeigen"
        rank: "quiet"
        Picture {
            name: "slots"
            x: 560
            y: -20
            size: 220
        }
    }
    Grid {
        x: 956
        y: Theme.edge
        columns: 3
        spacing: Theme.gap
        Repeater {
            model: [
                { title: "Rummy", picture: "rummy", hue: "coral", badge: "Nuevo" },
                { title: "Chinchón", picture: "chinchon", hue: "blue", removable: true },
                { title: "Texas Hold'em", picture: "holdem", hue: "teal" },
                { title: "Parchís", picture: "parcheesi", hue: "violet", status: "loading", progress: 0.64 },
                { title: "Belote", picture: "belote", hue: "green", status: "remote", downloadSize: "18 MB" },
                { title: "Tute", picture: "tute", hue: "coral", status: "locked" },
                { title: "Mensch ärgere dich nicht", picture: "parcheesi", hue: "amber" },
                { title: "Videobingo", picture: "videobingo", hue: "blue", status: "loading" },
                { title: "Jogo do bicho", picture: "parrot", hue: "green" }
            ]
            Tile {
                objectName: "BTN_Tile" + index
                width: 290
                height: 276
                title: modelData.title
                picture: modelData.picture
                hue: modelData.hue
                badge: modelData.badge ?? ""
                removable: modelData.removable ?? false
                status: modelData.status ?? "ready"
                progress: modelData.progress ?? 0
                downloadSize: modelData.downloadSize ?? ""
            }
        }
    }
}
