import QtQuick
import stage

// An item that a test of the engine makes by itself.
Item {
    id: card
    required property string tag
    ProbeController { tag: card.tag }
}
