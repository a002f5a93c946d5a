import QtQuick
import engine
import shell
import slots

// Five bottles come one after the other. The player touches one, and it tells how many free spins there are.
MachineScreen {
    id: bottles

    property int count: 0
    property string found
    property string hidden
    property int reel: 0

    property int touched: 0

    function choose(bottle) {
        if (touched)
            return;
        touched = bottle;
        found.start();
    }

    CandyText {
        text: bottles.touched ? MachineTexts.get(bottles.machine.gameId, "MachineName_FreeSpins_Final_Won_Title") : Texts.get("SLOTS_CHOOSE_BOTTLE")
        size: 110
        x: 210
        y: 90
        width: 1500
        height: 170
    }
    Control {
        id: shelf
        objectName: "Choice" + bottles.machine.tag
        anchors.fill: parent

        Repeater {
            model: 5
            Touchable {
                id: bottle
                required property int index
                readonly property bool isTouched: bottles.touched === index + 1
                objectName: "BTN_Bottle" + (index + 1)
                x: 170 + index * 324
                y: 360
                width: 284
                height: 360
                enabled: !bottles.touched && scale === 1
                opacity: bottles.touched && !isTouched ? 0.4 : 1
                scale: 0
                onClicked: bottles.choose(index + 1)

                Picture {
                    visible: bottle.isTouched
                    name: "sunburst"
                    size: 620
                    anchors.centerIn: parent
                }
                MachinePicture {
                    machine: bottles.machine
                    name: bottles.machine.look.scatter
                    width: 284
                    height: 284
                    y: bottle.isTouched ? -70 : bottle.sink
                    Behavior on y {
                        NumberAnimation {
                            duration: 200
                            easing.type: Easing.OutBack
                        }
                    }
                }
                CandyText {
                    visible: bottle.isTouched
                    text: bottles.count
                    size: 230
                    width: parent.width
                    height: 330
                    y: 130
                }
                SequentialAnimation {
                    running: true
                    PauseAnimation { duration: 100 * bottle.index }
                    NumberAnimation {
                        target: bottle
                        property: "scale"
                        to: 1
                        duration: 300
                        easing.type: Easing.OutBack
                    }
                }
            }
        }
    }
    CandyText {
        visible: bottles.touched > 0
        text: MachineTexts.get(bottles.machine.gameId, "MachineName_FreeSpins_Final_FreeSpinsCount")
        size: 130
        x: 210
        y: 800
        width: 1500
        height: 200
        light: "#FFFFFF"
        dark: "#A8ECFF"
        edge: "#07366E"
    }
    SequentialAnimation {
        running: bottles.isAutomatic
        PauseAnimation { duration: 4000 }
        ScriptAction { script: bottles.choose(3) }
    }
    SequentialAnimation {
        id: found
        PauseAnimation { duration: 2400 }
        ScriptAction { script: shelf.select(bottles.touched) }
    }
}
