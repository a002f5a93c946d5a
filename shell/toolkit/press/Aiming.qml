import QtQuick
import shell

// Put into a button that costs chips and comes by itself: for the first moments it takes no touch, which would have been
// meant for what stood there before.
//   PrimaryButton { objectName: "BTN_Rematch"; Aiming {} }
Item {
    id: aiming

    Timer {
        id: moments
        interval: 800
        running: aiming.visible
    }
    Binding {
        target: aiming.parent
        property: "isDeaf"
        value: moments.running
    }
}
