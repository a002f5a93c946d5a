import QtQuick
import engine
import shell
import portal
import tables
import bingo

Scene {
    BingoController { id: bingo }
    BingoCompanion {
        id: companion
        isCovered: frame.isCovered
    }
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
        isCovered: !bingo.place  // until it is known where the player goes

        // So much further the window reaches than the area, on each side and above and below
        readonly property real beyond: Math.max(0, (width - 1920) / 2)
        readonly property real above: Math.max(0, (height - 1080) / 2)
        tip: bingo.tip
        hasSoundButton: false  // the prizes lie there; both settings have a switch

        BingoLobby {
            controller: rooms
            companion: companion
            beyond: frame.beyond
            above: frame.above
            visible: bingo.place === "lobby"
        }
        KeyFence {
            width: list.width
            height: list.height
            visible: bingo.place === "rooms"
            closed: bingo.place === "rooms" && bingo.isOpen
            onBack: steps.press()

            Control {
                id: steps
                objectName: "BTN_StepBack"
            }
            RoomCarousel {
                id: list
                controller: rooms
                beyond: frame.beyond
            }
        }
        BingoRoom {
            id: room
            companion: companion
            visible: bingo.place === "room"
            beyond: frame.beyond
            above: frame.above
        }
        CompanyBanner {
            companion: companion
            y: 784 + frame.above
            visible: opacity > 0 && !room.isOffering
        }
    }
}
