import QtQuick
import engine
import shell
import jogodobicho

// An animal that was held: its name and its four numbers. A tap closes it.
CloseArea {
    id: told

    required property BichoController controller

    objectName: "HOLD_" + controller.held
    visible: controller.held > 0
    anchors.fill: parent
    Panel {
        width: 620
        height: 420
        anchors.centerIn: parent
        AnimalPicture {
            animal: told.controller.held
            size: 180
            y: 30
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Title {
            text: told.controller.held > 0 ? Texts.get("BICHO_ANIMAL_" + told.controller.held) : ""
            y: 220
            width: parent.width
        }
        Label {
            text: told.controller.endings
            size: 48
            color: "#B4203A"
            y: 310
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
