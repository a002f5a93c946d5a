import QtQuick
import engine
import shell
import portal
import videobingo

Scene {
    VideoBingoWheelController { id: wheel }
    Image {
        anchors.fill: parent
        source: Pictures.named("backdrop-disco")
        fillMode: Image.PreserveAspectCrop
    }
    WheelStage { wheel: wheel }
}
