import QtQuick
import portal
import tables

// Chips that fly from a win to the player's balance in the top bar.
Item {
    anchors.fill: parent

    TravellingChipsController { id: chips }
    FlyingChips {
        flying: chips.isFlying
        from: chips.from
        count: Math.max(2, chips.amount)
        duration: 1900
    }
}
