import QtQuick
import shell

// Put into a button that costs chips or leads away and comes by itself: for the first moments it takes no touch, which
// would have been meant for what stood there before.
//   PrimaryButton { objectName: "BTN_Rematch"; Aiming {} }
// So does one that does two things by turns, whenever it can be pressed anew: Aiming { visible: table.mayAct }
Item {
    id: aiming

    property bool isSeen: true  // nothing lies over it any more: the moments count from then on
    property QtObject target: parent

    Timer {
        id: moments
        interval: 800
        running: aiming.visible && aiming.isSeen
    }
    Binding {
        target: aiming.target
        property: "isDeaf"
        value: moments.running || !aiming.isSeen
    }
}
