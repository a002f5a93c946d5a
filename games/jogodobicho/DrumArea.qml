import QtQuick
import shell
import jogodobicho

// The drum turns; for each draw a coconut opens, and the results pile up.
Item {
    id: area

    required property BichoController controller
    readonly property var draws: controller.draws
    readonly property int count: draws.length
    readonly property var newest: count > 0 ? draws[0] : ({ place: 0, number: "", animal: 0 })

    width: 1000
    height: 868
    onCountChanged: {
        if (count > 0 && controller.isAtDrum) {
            (draws[0].place === 1 ? ending : turning).restart();
            opening.restart();
        }
    }

    Picture {
        name: "bicho-stand"
        width: 600
        height: 640
        x: -20
        y: 130
    }
    Picture {
        id: cage
        name: "bicho-cage"
        size: 480
        x: 40
        y: 170
        antialiasing: true
        NumberAnimation on rotation {
            id: turning
            running: false
            from: 0
            to: 720
            duration: 2600
            easing.type: Easing.OutQuad
        }
    }
    ParallelAnimation {  // for the first place, which pays most
        id: ending
        NumberAnimation {
            target: cage
            property: "rotation"
            from: 0
            to: 1440
            duration: 3200
            easing.type: Easing.OutCubic
        }
        SequentialAnimation {
            NumberAnimation {
                target: cage
                property: "scale"
                to: 1.14
                duration: 400
                easing.type: Easing.OutBack
            }
            NumberAnimation {
                target: cage
                property: "scale"
                to: 1
                duration: 2800
                easing.type: Easing.InOutQuad
            }
        }
        ScriptAction { script: sparks.burst(30) }
    }
    Item {
        id: coconut
        visible: area.count > 0
        x: 30
        y: 150
        width: 500
        height: 540
        SequentialAnimation {
            id: opening
            PropertyAction {
                target: nut
                property: "visible"
                value: true
            }
            PropertyAction {
                target: told
                property: "scale"
                value: 0
            }
            NumberAnimation {
                target: nut
                property: "scale"
                from: 0.2
                to: 1
                duration: 500
                easing.type: Easing.OutBack
            }
            PropertyAction {
                target: nut
                property: "visible"
                value: false
            }
            NumberAnimation {
                target: told
                property: "scale"
                from: 0.5
                to: 1
                duration: 350
                easing.type: Easing.OutBack
            }
        }
        UiParticles {
            id: sparks
            anchors.centerIn: parent
            width: 1
            height: 1
            pictures: ["sparkle", "star"]
            size: 60
            life: 1.4
            speed: 700
            spread: 180
            gravity: 500
            spin: 160
        }
        Picture {
            id: nut
            visible: false
            name: "coconut"
            size: 300
            anchors.centerIn: parent
        }
        Plate {
            id: told
            width: 400
            height: 400
            radius: 200
            line: 10
            anchors.centerIn: parent
            surface: Surface {
                light: "#FFFDF8"
                dark: "#F8E9CC"
                rim: "#8A5028"
                edge: "#4A2410"
            }
            Label {
                text: area.newest.place ? Texts.get("BICHO_PLACE", area.newest.place) : ""
                size: 44
                color: "#B4203A"
                y: 24
                anchors.horizontalCenter: parent.horizontalCenter
            }
            AnimalPicture {
                animal: area.newest.animal
                size: 150
                y: 78
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: area.newest.number
                size: 86
                color: Theme.ink
                y: 222
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Label {
                text: area.newest.animal ? Texts.get("BICHO_ANIMAL_" + area.newest.animal) : ""
                size: 34
                color: Theme.inkSoft
                y: 326
                width: 240
                horizontalAlignment: Text.AlignHCenter
                anchors.horizontalCenter: parent.horizontalCenter
            }
        }
    }
    Column {
        x: 610
        y: 60
        spacing: 16
        Repeater {
            model: area.draws
            Plate {
                id: row
                required property var modelData
                required property int index
                width: 380
                height: 132
                radius: 30
                lip: 6
                line: 4
                surface: Surface {
                    light: "#FFFDF8"
                    dark: "#F8E9CC"
                    rim: row.modelData.place === 1 ? Theme.gold : "#FFFFFF"
                    edge: "#B99663"
                }
                Label {
                    text: Texts.get("BICHO_PLACE", row.modelData.place)
                    size: 40
                    color: "#B4203A"
                    x: 20
                    y: 40
                }
                AnimalPicture {
                    animal: row.modelData.animal
                    size: 92
                    x: 84
                    y: 16
                }
                Label {
                    text: row.modelData.number
                    size: 56
                    color: Theme.ink
                    x: 196
                    y: 14
                }
                Label {
                    text: Texts.get("BICHO_ANIMAL_" + row.modelData.animal)
                    size: 28
                    color: Theme.inkSoft
                    x: 196
                    y: 78
                    width: 170
                }
            }
        }
    }
}
