import QtQuick
import shell

// Paper in all colours, from the upper edge of what it lies in. It rains for as long as `rains`; `burst(60)` throws some.
UiParticles {
    property bool rains: false

    width: parent.width
    height: 1
    y: -40
    rate: rains ? 45 : 0
    pictures: ["confetti"]
    colors: [Theme.gold, Theme.danger, Theme.success, Theme.sky, Surfaces.violet.light, Theme.cream]
    size: 30
    life: 4
    speed: 140
    direction: 180
    spread: 40
    gravity: 90
    spin: 140
    turns: true
}
