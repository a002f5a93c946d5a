import QtQuick
import engine
import shell
import portal
import tables
import bingo

Scene {
    BingoController { id: bingo }
    BingoCompanion { id: companion }
    BingoRoomsController {
        id: rooms
        isShown: bingo.place !== "room"
    }
    GameFrame {
        id: frame
        controller: bingo
        town: bingo.place === "room" ? room.picture : "backdrop"
        icon: "bingo"
        title: Texts.get("GAME_41")
        tip: bingo.tip
        hasSoundButton: false  // the prizes lie there; both settings have a switch

        BingoLobby {
            controller: rooms
            companion: companion
            beyond: Math.max(0, (frame.width - width) / 2)
            visible: bingo.place === "lobby"
        }
        RoomCarousel {
            controller: rooms
            visible: bingo.place === "rooms"
        }
        BingoRoom {
            id: room
            companion: companion
            visible: bingo.place === "room"
            beyond: Math.max(0, (frame.width - width) / 2)
        }
        CompanyBanner {
            companion: companion
            visible: opacity > 0 && !room.isOffering
        }
    }
}
