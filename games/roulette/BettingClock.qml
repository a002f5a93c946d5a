import QtQuick
import shell
import roulette

// How long bets are taken: "00:12" in a ring that runs out.
Ring {
    id: ring

    required property RouletteTableController controller
    readonly property int seconds: Math.round(countdown.rest)
    readonly property int clock: controller.clock

    height: width
    thickness: 12
    value: controller.secondsInAll > 0 ? countdown.rest / controller.secondsInAll : 0
    color: countdown.rest > 5 ? Theme.turn : Theme.danger
    track: Qt.alpha(Theme.dark, 0.5)
    onClockChanged: countdown.begin(controller.secondsLeft)
    Component.onCompleted: countdown.begin(controller.secondsLeft)
    Countdown { id: countdown }
    Label {
        text: String(Math.floor(ring.seconds / 60)).padStart(2, "0") + ":" + String(ring.seconds % 60).padStart(2, "0")
        size: 34
        color: Theme.cream
        anchors.centerIn: parent
    }
}
