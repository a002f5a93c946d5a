import QtQuick
import shell
import tables

// A pot. It grows when the bets have arrived.
PotPlate {
    id: pot

    property real chips: 0
    property bool still: false
    property bool isShort: false  // there is little room
    property real seen: 0

    function follow() {
        growing.stop();
        if (still || chips < seen)
            seen = chips;
        else
            growing.start();
    }

    visible: seen > 0
    amount: isShort ? Texts.shortAmount(seen) : Texts.amount(seen)
    onChipsChanged: follow()
    Component.onCompleted: follow()
    SequentialAnimation {
        id: growing
        PauseAnimation { duration: 800 }
        ScriptAction { script: pot.seen = pot.chips }
    }
}
