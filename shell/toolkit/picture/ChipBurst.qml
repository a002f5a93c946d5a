import QtQuick
import shell

// Chips that spring up from its middle: `burst(24)` when the player has won or collected something.
UiParticles {
    width: 1
    height: 1
    pictures: ["chip-gold"]
    size: 64
    life: 1.3
    speed: 1050
    spread: 38
    gravity: 2300
    spin: 260
    turns: true
}
