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

    // Counted one by one: while the app stands still, nobody sees what has come, and what was touched meanwhile waits.
    readonly property bool isAimedAt: visible && isSeen
    property int moments: 8
    onIsAimedAtChanged: moments = 8

    Timer {
        interval: 100
        repeat: true
        running: aiming.isAimedAt && aiming.moments > 0
        onTriggered: --aiming.moments
    }
    Binding {
        target: aiming.target
        property: "isDeaf"
        value: !aiming.isSeen || (aiming.visible && aiming.moments > 0)
    }
}
