import QtQuick
import engine
import shell
import jogodobicho

// The jackpot, the time until bets are closed, and what to do next.
Item {
    id: head

    required property BichoController controller
    readonly property int clock: controller.clock
    property real shown: controller.jackpot
    readonly property int seconds: Math.ceil(countdown.rest)
    readonly property bool isHot: seconds <= 5

    onClockChanged: countdown.begin(controller.secondsLeft)
    Component.onCompleted: countdown.begin(controller.secondsLeft)
    Behavior on shown {
        NumberAnimation { duration: 2000 }
    }
    Countdown { id: countdown }

    Sway {
        id: sway
        duration: 2000
        running: head.controller.isHot
    }
    Picture {
        visible: head.controller.isHot
        name: "glow"
        x: 392
        y: -90
        width: 688
        height: 360
        fillMode: Image.Stretch
        opacity: 0.65 + 0.35 * sway.wave
    }
    Flat {
        x: 464
        y: 26
        width: 548
        height: 124
        color: head.controller.isHot ? "#B4203A" : "#7A1736"
        line: 6
        borderColor: Theme.gold
        Picture {
            name: "trophy"
            size: 108
            x: 14
            y: 6
        }
        Label {
            text: Texts.get("BICHO_JACKPOT")
            size: 28
            color: Theme.cream
            x: 140
            y: 14
        }
        Label {
            text: Texts.amount(Math.round(head.shown))
            size: 64
            raised: true
            color: head.controller.isHot ? Qt.tint(Theme.chips, Qt.rgba(1, 1, 1, 0.5 + 0.5 * sway.wave)) : Theme.chips
            x: 138
            y: 40
            width: 378
        }
    }
    Ring {
        x: 1046
        y: 28
        width: 118
        height: width
        thickness: 13
        value: countdown.rest / controller.secondsInAll
        color: head.isHot ? Theme.danger : Theme.turn
        track: Qt.alpha(Theme.dark, 0.6)
        Flat {
            z: -1
            anchors.fill: parent
            line: 0
        }
        Label {
            text: Math.floor(head.seconds / 60) + ":" + String(head.seconds % 60).padStart(2, "0")
            size: 40
            color: Theme.cream
            scale: head.isHot && head.seconds % 2 ? 1.18 : 1
            anchors.centerIn: parent
            Behavior on scale {
                NumberAnimation { duration: 300 }
            }
        }
    }
    Flat {
        visible: !head.controller.isWatching
        x: 1180
        y: 40
        width: 376
        height: 92
        radius: 30
        color: Qt.alpha(Theme.night, Theme.plaqueShade)
    }
    Label {
        visible: !head.controller.isWatching
        size: 30
        color: Theme.cream
        wrapMode: Text.Wrap
        maximumLineCount: 2
        lineHeight: 0.9
        x: 1192
        y: 40
        width: 352
        height: 90
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        text: {
            const missing = head.controller.missing;
            if (head.controller.isAtDrum)
                return Texts.get("BICHO_DRAWING");
            if (head.controller.chosen.length > 0)
                return Texts.get("BICHO_CHOOSE_MORE", missing);
            if (!head.controller.isOpen)
                return Texts.get("BICHO_NEXT_MATCH");
            if (head.controller.mode >= 5)
                return Texts.get("VAV_CHOOSE_" + (head.controller.mode - 3) + "_NUMBERS");
            return missing === 1 ? Texts.get("BICHO_CHOOSE_ANIMAL") : Texts.get("BICHO_CHOOSE_ANIMALS", missing);
        }
    }
}
