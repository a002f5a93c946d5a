import QtQuick
import shell
import roulette

// How long bets are taken: "00:12" in a ring that runs out.
Ring {
    id: ring

    required property RouletteTableController controller
    property real rest: 0
    readonly property int seconds: Math.round(rest)
    readonly property int clock: controller.clock

    function start() {
        running.stop();
        rest = controller.secondsLeft;
        if (rest > 0)
            running.start();
    }

    height: width
    thickness: 12
    value: controller.secondsInAll > 0 ? rest / controller.secondsInAll : 0
    color: rest > 5 ? Theme.turn : Theme.danger
    track: Qt.alpha(Theme.dark, 0.5)
    onClockChanged: start()
    Component.onCompleted: start()
    NumberAnimation {
        id: running
        target: ring
        property: "rest"
        to: 0
        duration: ring.controller.secondsLeft * 1000
    }
    Label {
        text: String(Math.floor(ring.seconds / 60)).padStart(2, "0") + ":" + String(ring.seconds % 60).padStart(2, "0")
        size: 34
        color: Theme.cream
        anchors.centerIn: parent
    }
}
