pragma Singleton
import QtQuick
import shell
import bingo

// How a room looks, by its kind: "normal", "express", "turbo", "vip" or "supervip".
QtObject {
    id: looks

    component Look: QtObject {
        property string picture     // behind the match and on the room's card
        property Surface head       // of cards, buttons and bars
        property Surface cloth      // that the cards lie on
        property Surface frame      // around the cloth
        property color ground       // between a card's numbers
        property string stamp: "red"
    }

    readonly property Surface tense: Surface { light: "#FF6A70"; dark: "#D42B4A"; rim: "#FFFBE6" }  // a card close to its bingo

    readonly property Look normal: Look {
        picture: "room-garden"
        head: Surface { light: "#3CC285"; dark: "#14855A"; rim: "#8FE8BB"; edge: "#0B5C3E" }
        cloth: Surface { light: "#1F8F6B"; dark: "#0C4A3D"; rim: "#F0B03C"; edge: "#0A4234" }
        frame: Surfaces.wood
        ground: "#A9DCC0"
    }
    readonly property Look express: Look {
        picture: "room-station"
        head: Surface { light: "#FFA24D"; dark: "#DB5A2B"; rim: "#FFD09A"; edge: "#8E2F1A" }
        cloth: Surface { light: "#B9553F"; dark: "#5A1E3C"; rim: "#F0B03C"; edge: "#481226" }
        frame: Surfaces.wood
        ground: "#FFD3A6"
        stamp: "violet"
    }
    readonly property Look turbo: Look {
        picture: "room-coaster"
        head: Surface { light: "#3FA2FF"; dark: "#1B58D0"; rim: "#A6D9FF"; edge: "#123A86" }
        cloth: Surface { light: "#1F5FC4"; dark: "#0B2467"; rim: "#48F4FA"; edge: "#081A4C" }
        frame: Surface { light: "#7FD8FF"; dark: "#1F6FD6"; rim: "#D2F7FF"; edge: "#0B2467" }
        ground: "#A8CFFF"
    }
    readonly property Look vip: Look {
        picture: "room-theatre"
        head: Surface { light: "#F2B238"; dark: "#B5650C"; rim: "#FFF0B8"; edge: "#7A3F06" }
        cloth: Surface { light: "#A62C50"; dark: "#4E1230"; rim: "#FFD25E"; edge: "#3A0F2E" }
        frame: Surface { light: "#FFE9A0"; dark: "#CF8514"; rim: "#FFF7DC"; edge: "#7A4306" }
        ground: "#F6D48C"
    }
    readonly property Look supervip: Look {
        picture: "room-palace"
        head: Surface { light: "#A274F5"; dark: "#5D2FC0"; rim: "#FFE08A"; edge: "#361580" }
        cloth: Surface { light: "#5B35B4"; dark: "#210D52"; rim: "#FFD25E"; edge: "#1A0A40" }
        frame: Surface { light: "#FFE9A0"; dark: "#CF8514"; rim: "#FFF7DC"; edge: "#7A4306" }
        ground: "#CDB9F7"
    }

    function of(kind: string): Look {
        return ({ normal, express, turbo, vip, supervip })[kind] ?? normal;
    }
    // The name of a room: in the player's language if there is a text for it, else as its server calls it.
    function nameOf(room: var): string {
        return room?.title ? Texts.get(room.title) : room?.name ?? "";
    }
}
