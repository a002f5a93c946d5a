import QtQuick
import shell

// Lies below a hand's cards: light around the one in play, rays behind one that has won.
Item {
    id: light

    property var of: ({})
    readonly property real cardWidth: of.cardWidth ?? 150

    x: of.x ?? 0
    y: of.y ?? 0

    Picture {
        visible: Boolean(light.of.isLit)
        name: "glow"
        width: (light.of.span ?? 0) + 330
        height: light.cardWidth * 2.9
        fillMode: Image.Stretch
        opacity: 0.75
        x: -width / 2
        y: -height / 2
    }
    Picture {
        visible: light.of.hue === "gold" || light.of.result === "blackjack"
        name: "rays"
        size: light.cardWidth * 3.4
        x: -width / 2
        y: -height / 2
        opacity: light.of.isPush ? 0.3 : 0.8
    }
}
